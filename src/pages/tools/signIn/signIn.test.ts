// @vitest-environment happy-dom
import { nowhere } from '@contract/records/place'
import { connect, mountPage } from '@tests/mountPage'
import { expect, it, onTestFinished, vi } from 'vitest'
import { nextTick } from 'vue'
import { back, push, setTransport } from '@/kit'
import { time } from '@/utils/core/fun'
import { freshServer } from '../../../../server/testing'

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

it('what was written on a day is kept for that day, and only as long as the server takes it', async () => {
  const server = await freshServer()
  const { call } = server.as('lin')
  // At this hour the server's day is the phone's, wherever that is.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date().setUTCHours(28) })
  onTestFinished(() => void vi.useRealTimers())
  const pass = (days: number) => vi.setSystemTime(Date.now() + days * 86_400_000)
  const open = async (again = true) => {
    const page = await mountPage('/pages/tools/signIn/index', { server, as: 'lin', again })
    await page.until(() => page.text.includes('这个月你记录了'))
    const note = () => [...page.element.querySelectorAll<HTMLTextAreaElement>('textarea')].at(-1)!
    page.find('.record')!.click()
    return { page, note, write: (words: string) => Object.assign(note(), { value: words }).dispatchEvent(new Event('input')) }
  }
  const listed = async () => (await call('sign/Log getLog', { page: 1 })).data!.map(({ sign_time, mood_name, user_note }) => [sign_time, mood_name, user_note])

  const evening = await open(false)
  const first = time.today()
  await evening.page.tap('开心')
  evening.write('雾散了')
  await nextTick()
  pass(1)
  // By then he is somewhere else.
  const getCurrentPosition = (found: (position: object) => void) => found({ coords: { longitude: 120.15, latitude: 30.24 } })
  const geolocation = vi.spyOn(navigator, 'geolocation', 'get').mockReturnValue({ getCurrentPosition } as never)
  onTestFinished(() => geolocation.mockRestore())
  const morning = await open()
  await morning.page.tap('平静')
  expect([morning.note().value, morning.page.text.includes(`写于${first}`)]).toEqual(['雾散了', true])
  setTransport(async ({ url, body, ...call }) => {
    const reply = await server.app.inject({ ...call, url, payload: body as object })
    return url.endsWith('userSign') ? undefined : { status: 200, body: reply.json() }
  })
  await morning.page.tap('记录心情')
  await morning.page.until(() => morning.page.dialogs.includes('网络异常'))
  connect(server)
  await morning.page.tap('记录心情')
  await morning.page.until(() => morning.page.dialogs.includes('签到成功'))
  // That the server has the day is his own doing.
  expect(morning.page.dialogs).not.toContain('不能补记')
  expect(await listed()).toEqual([[first, '平静', '雾散了']])
  expect((await call('sign/Log getDayInfo', { time: first })).data).toMatchObject({ latitude: '' })

  await morning.page.until(() => morning.page.text.includes('未签到'))
  morning.page.find('.record')!.click()
  await morning.page.tap('开心')
  morning.write('下雨')
  await nextTick()
  pass(2)
  const late = await open()
  await late.page.tap('开心')
  await late.page.tap('记录心情')
  await late.page.until(() => late.page.dialogs.includes('不能补记'))
  expect(await listed()).toHaveLength(1)
  await late.page.tap('记为今天')
  await late.page.until(() => late.page.dialogs.includes('签到成功'))
  expect((await listed())[0]).toEqual([time.today(), '开心', '下雨'])

  // The same day is told of on another phone.
  pass(1)
  const begun = await open()
  await begun.page.tap('兴奋')
  begun.write('放晴')
  await nextTick()
  await call('sign/Log userSign', { day: time.today(), mood_name: '平静', mood_image: '/static/images/mood/calm.svg', user_images: [], user_note: '', ...nowhere })
  pass(1)
  const next = await open()
  onTestFinished(next.page.unmount)
  await next.page.tap('心动')
  await next.page.tap('记录心情')
  await next.page.tap('记为今天')
  await next.page.until(() => next.page.dialogs.includes('签到成功'))
  expect((await listed())[0]).toEqual([time.today(), '心动', '放晴'])
})

it('what is changed of a day outlasts the app, and leaves what was changed on another phone', async () => {
  const server = await freshServer()
  const { call } = server.as('lin')
  const day = time.today()
  const { data: id } = await call('sign/Log userSign', { day, mood_name: '开心', mood_image: '/static/images/mood/happy.svg', user_images: [], user_note: '雾', ...nowhere })
  const path = `/pages/tools/signIn/info?time=${day}`
  const page = await mountPage(path, { server, as: 'lin' })
  await page.tap('修改内容')
  Object.assign(page.find('textarea')!, { value: '雾散了' }).dispatchEvent(new Event('input'))
  await nextTick()
  await call('sign/Log editSignLog', { id: id!, user_image: ['/static/images/logo.svg'] })

  const again = await mountPage(path, { server, as: 'lin', again: true })
  onTestFinished(again.unmount)
  await again.tap('修改内容')
  expect(again.find<HTMLTextAreaElement>('textarea')!.value).toBe('雾散了')
  ;[...again.element.querySelectorAll<HTMLElement>('.primary')].at(-1)!.click()
  await again.until(() => again.dialogs.includes('修改成功'))
  expect((await call('sign/Log getDayInfo', { time: day })).data).toMatchObject({ user_note: '雾散了', user_images: ['/static/images/logo.svg'] })
})
