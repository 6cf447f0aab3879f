// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it, onTestFinished, vi } from 'vitest'
import { back, push } from '@/kit'

it('keeps a mood a day, and begins the next one empty', async () => {
  const page = await mountPage('/pages/tools/signIn/index', { as: 'lin' })
  onTestFinished(page.unmount)
  const note = () => [...page.element.querySelectorAll<HTMLTextAreaElement>('textarea')].at(-1)!

  await page.until(() => page.text.includes('未签到'))
  page.find('.record')!.click()
  await page.tap('开心')
  Object.assign(note(), { value: '雾散了' }).dispatchEvent(new Event('input'))
  await page.tap('记录心情')
  await page.until(() => page.text.includes('这个月你记录了1天的心情') && !page.text.includes('未签到'))
  page.find('.record')!.click()
  await page.until(() => page.dialogs.includes('今日心情已打卡'))

  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 86_400_000 })
  onTestFinished(() => void vi.useRealTimers())
  await push('/pages/tools/signIn/list')
  await page.until(() => page.path.includes('list') && page.text.includes('开心'))
  await back()
  await page.until(() => page.text.includes('未签到'))
  page.find('.record')!.click()
  await page.tap('平静')
  expect(note().value).toBe('')
  await page.tap('记录心情')
  await page.until(() => !page.text.includes('未签到'))
  expect((await page.server.as('lin').call('sign/Log getLog', { page: 1 })).data).toMatchObject([{ mood_name: '平静', user_note: '' }, { mood_name: '开心', user_note: '雾散了' }])

  // Midnight passes while the page is open, and with it the month.
  vi.setSystemTime(Date.now() + 31 * 86_400_000)
  await page.sleep()
  await page.until(() => page.text.includes('未签到'))
  const now = new Date()
  await page.until(() => page.text.includes(`${now.getFullYear()}年${now.getMonth() + 1}月`) && page.text.includes('这个月你记录了0天的心情'))
})
