// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it, onTestFinished, vi } from 'vitest'

// Moves the clock on by a day while the order page stays open, waits until the page shows another
// day, and expects an order made then to carry that day.
it('the car comes on the day that its page shows, though midnight has passed since it was opened', async () => {
  const page = await mountPage('/pages/journey/travel/about', { as: 'lin' })
  onTestFinished(page.unmount)
  const shown = () => /预约时间(\d{4}-\d\d-\d\d)/.exec(page.text)?.[1]
  await page.until(shown)
  const evening = shown()
  // Only Date is faked, so the timers behind sleep and until keep running; 86,400,000 ms is one
  // day.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 86_400_000 })
  onTestFinished(() => void vi.useRealTimers())
  await page.sleep()
  await page.until(() => shown() !== evening)
  const { data } = await page.server.as('lin').call('baoche/Order subOrder', { id: 2, user_name: '林', user_phone: '13900000000' })
  expect((await page.server.as('lin').call('baoche/Order getOrderInfo', { id: data! })).data!.appointment_day).toBe(shown())
})
