// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it, vi } from 'vitest'
import { h, ref } from 'vue'
import PellanUploadImg from '@/components/pellan-upload-img/pellan-upload-img.vue'
import DragImageGrid from './drag-image-grid.vue'

// Happy-dom lays nothing out and would give a width of 0, from which no tile could get a size or a
// position.
vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(345)

/**
 * All events carry the same pointerId, so that they count as one finger.
 */
const pointer = (type: string, x: number, y: number) => new PointerEvent(type, { pointerId: 1, isPrimary: true, clientX: x, clientY: y, bubbles: true })

it('sorts pictures by hand, removes them, and has room for as many as the page allows', async () => {
  // One picture is in it twice: tiles have to be told apart by their position, not by their
  // address.
  const list = ref(['a.png', 'b.png', 'a.png'])
  const grid = ref<InstanceType<typeof DragImageGrid>>()
  const page = await mountPage('/pages/index/test', {
    view: () => h('p', h(DragImageGrid, { 'ref': grid, 'modelValue': list.value, 'number': '3', 'onUpdate:modelValue': (urls: string[]) => { list.value = urls } })),
  })
  const tiles = () => page.element.querySelectorAll<HTMLElement>('.tile')
  await page.until(() => tiles().length === 3)
  // Three pictures fill the limit of 3, which comes as a string.
  expect(page.find('.add')).toBeNull()

  tiles()[0]!.dispatchEvent(pointer('pointerdown', 40, 40))
  // The finger rests first; the press becomes a drag by being held. The moves then go to the
  // window, as a finger may leave its tile.
  await new Promise(resolve => setTimeout(resolve, 400))
  window.dispatchEvent(pointer('pointermove', 160, 40))
  window.dispatchEvent(pointer('pointerup', 160, 40))
  // 120 pixels to the right are one place: the first tile and b.png have changed places.
  expect(list.value).toEqual(['b.png', 'a.png', 'a.png'])

  // Until then a click belongs to the drag.
  await new Promise(resolve => setTimeout(resolve, 350))
  tiles()[0]!.querySelector<HTMLElement>('.remove')!.click()
  await page.until(() => page.find('.add'))
  // The first tile was b.png by then, so both copies of a.png are left.
  expect(list.value).toEqual(['a.png', 'a.png'])
  grid.value!.clearImageList()
  expect(list.value).toEqual([])
})

it('the plain list tells its page what to change, and changes nothing itself', async () => {
  const removed = vi.fn()
  const images = ref(['a.png'])
  const page = await mountPage('/pages/index/test', {
    view: () => h('p', h(PellanUploadImg, { showImgList: images.value, type: 'bigImg', maxCount: '1', onOnRemove: removed })),
  })
  expect(page.text).not.toContain('选择图片')
  page.find('.remove')!.click()
  expect(removed).toHaveBeenCalledWith(0)
  // The report with index 0 is all that happened: the picture stays until the page itself hands
  // down a shorter list.
  expect(page.find('.tile')).not.toBeNull()
  images.value = []
  await page.until(() => page.text.includes('选择图片'))
})
