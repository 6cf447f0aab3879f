// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h } from 'vue'
import Swipe from './Swipe.vue'

it('a mouse drags to the next page, and opens nothing by it', async () => {
  const open = vi.fn()
  const swipe = mount(Swipe, { slots: { default: () => ['泉州', '大理'].map(city => h('button', { onClick: open }, city)) } })
  // A drag is pressed at one place and let go at another; the click that the browser sends at the
  // end carries the second place.
  const drag = async (from: number, to: number) => {
    await swipe.get('button').trigger('pointerdown', { clientX: from })
    await swipe.get('button').trigger('click', { clientX: to, detail: 1 })
  }
  await drag(300, 100)
  await drag(300, 100)
  await drag(100, 300)
  // The second drag to the left starts on the last page and tells nothing. The clicks that ended
  // the drags never reached the button, while a move of 3 px below still counts as a click.
  expect(swipe.emitted('update:current')).toEqual([[1], [0]])
  expect(open).not.toHaveBeenCalled()

  await drag(300, 297)
  expect(open).toHaveBeenCalledOnce()
})
