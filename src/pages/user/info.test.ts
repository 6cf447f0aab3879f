// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it, onTestFinished, vi } from 'vitest'
import { setTransport } from '@/kit'

it('whoever stores his name on a silent line is free after some seconds, and finds it as he wrote it', async () => {
  const page = await mountPage('/pages/user/info', { as: 'lin' })
  onTestFinished(page.unmount)
  await page.until(() => page.text.includes('lin'))
  page.find('.name')!.click()
  await page.until(() => page.find('.words input'))
  const field = page.find<HTMLInputElement>('.words input')!
  Object.assign(field, { value: '林间' }).dispatchEvent(new Event('input'))
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  setTransport(({ timeout }) => new Promise(resolve => setTimeout(resolve, timeout)))
  const done = page.find<HTMLButtonElement>('.words .done')!
  done.click()
  await vi.advanceTimersByTimeAsync(100)
  expect(done.disabled).toBe(true)
  await vi.advanceTimersByTimeAsync(9000)
  expect([done.disabled, field.value]).toEqual([false, '林间'])
})
