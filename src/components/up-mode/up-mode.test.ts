// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { h, ref } from 'vue'
import { files, storage } from '@/kit'
import { cos } from '@/utils/core/fun'
import { services } from '../../../server/services'
import { photo } from '../../../server/testing/photo'
import UpMode from './up-mode.vue'

/**
 * Both listeners are shared by the tests. Their calls are cleared before each one, or waiting for
 * `mock.calls.length` would end at once on calls of the test before.
 */
const backData = vi.fn()
const found = vi.fn()
beforeEach(() => vi.clearAllMocks())
// Puts back the prototypes and the picture search that single tests spy on.
afterEach(() => vi.restoreAllMocks())

/**
 * The listeners stand after the spread, so `props` can't replace them.
 */
async function open(props: InstanceType<typeof UpMode>['$props'] = {}, as: string | undefined = '小林') {
  const sheet = ref<InstanceType<typeof UpMode>>()
  const page = await mountPage('/pages/index/test', { as, view: () => h('p', h(UpMode, { ref: sheet, ...props, onBackData: backData, onAiImgae: found })) })
  sheet.value!.controlShow(true)
  return { page, sheet: sheet.value! }
}

/** What the user picks in the browser's dialog; taps elsewhere go on working. */
function picks(...files: File[]) {
  // Taken before the spy goes in: looked up later, it would be the mock, which would call itself
  // without end.
  const click = HTMLElement.prototype.click
  vi.spyOn(HTMLElement.prototype, 'click').mockImplementation(function (this: HTMLElement) {
    if (!(this instanceof HTMLInputElement))
      return click.call(this)
    // An own property hides the getter of the prototype. It isn't configurable, so the same input
    // can't be given other files later.
    Object.defineProperty(this, 'files', { value: files })
    this.dispatchEvent(new Event('change'))
  })
}
const picture = async (name: string, colour?: string) => new File([new Uint8Array(await photo({ colour }))], name, { type: 'image/png' })
const storedAt = async (page: Awaited<ReturnType<typeof mountPage>>, url: string) => (await page.server.app.inject(url)).rawPayload

it('answers pictures as they were picked, in their order', async () => {
  const { page, sheet } = await open({ max: '9' })
  // Each file contains its own name, so the texts read back prove both contents and order.
  picks(...['a', 'b', 'c'].map(name => new File([name], `${name}.png`, { type: 'image/png' })))
  await page.tap('相册')
  await page.until(() => backData.mock.calls.length)
  const [paths] = backData.mock.lastCall as [string[]]
  expect(await Promise.all(paths.map(async path => (await files.read(path))?.text()))).toEqual(['a', 'b', 'c'])
  expect(sheet.isShow).toBe(false)
})

it('sets pictures aside for the next page', async () => {
  const { page } = await open({ upCache: true })
  // The text is seven ASCII characters long, hence the size of 7 expected below.
  picks(new File(['7 bytes'], 'one.png', { type: 'image/png' }))
  await page.tap('拍照')
  await page.until(() => backData.mock.calls.length)
  // No arguments here: the pictures wait in storage instead of travelling with the event.
  expect(backData).toHaveBeenCalledWith()
  expect(storage.get('imagesCache')).toEqual([{ path: expect.stringMatching(/^local:.*\.png$/), size: 7 }])
})

// The limit itself still passes: 200 × 1024 × 1024 = 209,715,200 bytes are taken, one more is not.
it.each([[200 * 1024 * 1024 + 1, false], [200 * 1024 * 1024, true]])('a video of %d bytes is taken: %s', async (size, taken) => {
  const { page } = await open({ type: 'video' })
  const film = new File(['film'], 'film.mp4', { type: 'video/mp4' })
  // The size is only claimed, so the test needn't hold 200 MB in memory.
  Object.defineProperty(film, 'size', { value: size })
  // Nobody can tell here how long it plays.
  vi.spyOn(HTMLMediaElement.prototype, 'src', 'set').mockImplementation(function (this: HTMLMediaElement) {
    // Fired a microtask later, so that handlers attached right after `src` is set still hear it.
    queueMicrotask(() => this.dispatchEvent(new Event('error')))
  })
  picks(film)
  await page.tap('相册')
  await page.until(() => taken ? backData.mock.calls.length : page.dialogs.includes('不得大于200MB'))
  expect(backData).toHaveBeenCalledTimes(taken ? 1 : 0)
})

// Each row gives a name, what the search answers, the addresses expected in the event and the
// words expected in a dialog. Without addresses the event must not come.
it.each([
  ['one in the store', { url: '/store/lake.jpg', stored: true }, ['/store/lake.jpg'], ''],
  ['one that is gone', { url: '/pictures/nowhere/7', stored: false }, undefined, '图片下载失败'],
  ['none', undefined, undefined, '未找到图片'],
])('looks up a place\'s picture: %s', async (_, picture, urls, said) => {
  const { page } = await open({ aiShow: true, aiData: { address_name: '西湖' } })
  vi.spyOn(services.pictures, 'find').mockResolvedValue(picture)
  await page.tap('一键配图')
  // Waits for the search notice to go as well, or the check that nothing was found could pass too
  // early.
  await page.until(() => page.dialogs.includes(said) && !page.dialogs.includes('查找中') && (!urls || found.mock.calls.length))
  if (urls)
    expect(found).toHaveBeenCalledWith(urls)
  else
    expect(found).not.toHaveBeenCalled()
})

it('copies a picture found elsewhere into the app\'s own store', async () => {
  const { page, sheet } = await open()
  // Uploaded first, so that there is a real picture behind the address to copy from.
  const { content: url } = (await cos.upLoadFile(await files.keep(await picture('lake.png'), 'png')))!
  vi.spyOn(services.pictures, 'find').mockResolvedValue({ url, stored: false })
  await sheet.aiImage()
  expect(page.dialogs).toContain('获取成功')
  const [[copy]] = found.mock.lastCall as [[string]]
  // Another address with the same bytes shows that the picture was copied and not merely linked.
  expect(copy).not.toBe(url)
  expect(await storedAt(page, copy)).toEqual(await photo())
})

it('a picture that is found late doesn\'t take the place of one that was picked meanwhile', async () => {
  const { page, sheet } = await open()
  // Replaced by the promise's `resolve` as soon as the mock is set up, so the test decides when
  // the search ends.
  let find = (_: { url: string, stored: boolean }) => {}
  vi.spyOn(services.pictures, 'find').mockReturnValue(new Promise((resolve) => { find = resolve }))
  // Not awaited yet: it can't finish before `find` is called below.
  const looking = sheet.aiImage()
  picks(new File(['own'], 'own.png', { type: 'image/png' }))
  await page.tap('相册')
  await page.until(() => backData.mock.calls.length)
  find({ url: '/store/lake.jpg', stored: true })
  await looking
  expect(found).not.toHaveBeenCalled()
})
