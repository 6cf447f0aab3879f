// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { afterEach, expect, it, vi } from 'vitest'
import { h } from 'vue'
import { api } from '@/utils/core/fun'
import { photo } from '../../../../server/testing/photo'
import TicketReader from './TicketReader.vue'

// The spies sit on objects that both tests use, the api and the prototype of all elements, so they
// must be gone before the next test.
afterEach(() => vi.restoreAllMocks())

it('the photo of a ticket stays when its text is read after it', async () => {
  const read = vi.fn()
  const page = await mountPage('/pages/index/test', { as: '小林', view: () => h(TicketReader, { onRead: read }) })
  // The real function is kept, so that requests other than the reading of the picture still reach
  // the server, the upload of the photo among them.
  const { loginPost } = api
  // Reading text in a picture takes long, and has its own tests.
  vi.spyOn(api, 'loginPost').mockImplementation((async (...call: Parameters<typeof loginPost>) =>
    call[1] === 'getTicketInfo' ? { code: 1, msg: '', data: {} } : loginPost(...call)) as typeof loginPost)
  const ticket = new File([new Uint8Array(await photo())], 'ticket.png', { type: 'image/png' })
  // Kept for elements that aren't inputs, whose clicks must go on working.
  const click = HTMLElement.prototype.click
  // No file dialog can open here, so a click on an input counts as the user having chosen the
  // ticket: it gets the file and reports a change. A function with its own this is needed to know
  // which element was clicked.
  vi.spyOn(HTMLElement.prototype, 'click').mockImplementation(function (this: HTMLElement) {
    if (!(this instanceof HTMLInputElement))
      return click.call(this)
    // The files of an input can't be assigned a plain array, so the property is defined anew on
    // this one element.
    Object.defineProperty(this, 'files', { value: [ticket] })
    this.dispatchEvent(new Event('change'))
  })
  await page.tap('导入票根')
  await page.tap('拍票根')
  await page.tap('相册')
  // The picture's reading came back without any data, so the user turns to typing the text.
  await page.tap('重新识别')
  const field = page.find<HTMLTextAreaElement>('textarea')!
  Object.assign(field, { value: '5月1日G7349次 杭州东站19:32开' }).dispatchEvent(new Event('input'))
  await page.tap('识别票根')
  await page.tap('确定')
  // The number comes from the text and the picture from the step before it, so the second reading
  // must not have emptied the images.
  expect(read).toHaveBeenCalledWith(expect.objectContaining({ flight_number: 'G7349', images: [expect.stringMatching(/\.png$/)] }))
  page.unmount()
})

it('of a text with two tickets, the user picks the one that he fills in', async () => {
  const read = vi.fn()
  const page = await mountPage('/pages/index/test', { as: '小林', view: () => h(TicketReader, { onRead: read }) })
  await page.tap('导入票根')
  await page.tap('粘贴文字')
  Object.assign(page.find<HTMLTextAreaElement>('textarea')!, { value: '5月1日G7349次杭州东站19:32开，5月3日G7310次上海虹桥站8:05开' }).dispatchEvent(new Event('input'))
  await page.tap('识别票根')
  // The choice is labelled by number, date and time, with the minute in two digits. The second
  // ticket is taken, since picking the first could also pass without any choice being made.
  await page.tap('G7310 5月3日 8:05')
  expect(read).toHaveBeenCalledWith(expect.objectContaining({ flight_number: 'G7310' }))
  page.unmount()
})
