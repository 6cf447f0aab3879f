/*
 * Follows one expense from a line that is down, through the closing of the app, to the server. The
 * page is replaced within the same browser context, so what the app stored on the phone outlives
 * it. The server's own list then tells what was sent, and how often.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { button, startLumatra } from './browser'

let lumatra: Awaited<ReturnType<typeof startLumatra>>
beforeAll(async () => void (lumatra = await startLumatra()))
afterAll(() => lumatra.stop())

/** The phone puts the app aside, ends it, and opens it anew later. */
async function closeAndOpen(phone: Page, path: string): Promise<Page> {
  const context = phone.context()
  // The page is told by hand that it is hidden, before it closes, so that the app gets its chance
  // to store what is being written.
  await phone.evaluate(() => {
    Object.defineProperty(document, 'visibilityState', { get: () => 'hidden' })
    document.dispatchEvent(new Event('visibilitychange'))
  })
  await phone.close()
  await context.setOffline(false)
  const next = await context.newPage()
  await next.goto(lumatra.address + path)
  return next
}

it('an expense that waits for a line, is written on and closed with the app is stored once, with the last words', async () => {
  const book = '/pages/tools/bill/index?planId=5'
  const phone = await lumatra.phoneOf('13800000001', book)
  // Filtering by the beginning leaves out other expenses but catches both wordings, so a copy with
  // the old note would show.
  const bills = async (on: Page) => ((await lumatra.call(on, 'plan/bill/Log/getLogList', { plan_id: 5 })) as { note: string }[]).map(({ note }) => note).filter(note => note.startsWith('门票'))
  const note = (on: Page) => on.getByRole('textbox', { name: '备注' }).filter({ visible: true })
  await button(phone, '我是老手').tap()
  await button(phone, '记账').tap()
  await button(phone, '7').tap()
  await note(phone).fill('门票')
  await phone.context().setOffline(true)
  await button(phone, '完成').tap()
  await phone.getByText('待发送').tap()
  // 完成 is not tapped again, so these words are only a draft when the app closes.
  await note(phone).fill('门票两张')

  const later = await closeAndOpen(phone, book)
  // It goes out neither old nor half written, and its writer is told.
  await button(later, '查看').tap()
  await expect.poll(() => note(later).inputValue()).toBe('门票两张')
  // The network is back by now, yet neither wording may have gone out before the writer finishes.
  expect(await bills(later)).toEqual([])
  await button(later, '完成').tap()
  await expect.poll(() => bills(later)).toEqual(['门票两张'])
})
