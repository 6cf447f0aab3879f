import { startStandIn } from '@tests/standIn'
import { afterEach, expect, it, onTestFinished, vi } from 'vitest'
import { workOut } from '../index'

const muteLog = () => [vi.spyOn(console, 'error'), vi.spyOn(console, 'warn')].forEach(spy => spy.mockImplementation(() => {}))
afterEach(() => void vi.restoreAllMocks())

it.each([
  ['wish', '杭州一天，想去灵隐寺', 'well', '模型排的行程'],
  ['note', '第一天 灵隐寺\n第二天 雷峰塔，两天都晴', 'well', '模型排的行程'],
  // This model doesn't know the place by its nickname; we do.
  ['note', '广州一天\n第一天 小蛮腰', 'well', '广州一天'],
  ['wish', '杭州两天', 'wrong', '杭州2日 · 西湖'],
  ['wish', '杭州两天', 'refusing', '杭州2日 · 西湖'],
] as const)('with a language model, %s: %s (which is %s)', async (kind, text, mood, name) => {
  muteLog()
  const standIn = await startStandIn()
  onTestFinished(() => standIn.stop())
  standIn.state.mood = mood
  expect((await workOut(kind, text, { aiUrl: standIn.settings.AI_URL, aiKey: '', aiModel: 'small' })).name).toBe(name)
})

it('a silent language model holds up nobody else for ten minutes, and is still asked for what the facts on record refuse', async () => {
  muteLog()
  const standIn = await startStandIn()
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  onTestFinished(() => {
    standIn.stop()
    vi.useRealTimers()
  })
  const plan = (text: string) => workOut('wish', text, { aiUrl: standIn.settings.AI_URL, aiKey: '', aiModel: 'small' }).then(({ name }) => name, (error: Error) => error.message)
  const asked = (times: number) => expect.poll(() => standIn.state.asked).toHaveLength(times)

  standIn.state.mood = 'silent'
  const first = plan('苏州两天')
  // The request must be under way before the clock moves, or its 180 seconds would begin too late.
  await asked(1)
  vi.advanceTimersByTime(170_000)
  const second = plan('杭州两天')
  await asked(2)
  // The first request reaches 180 seconds here; the second has waited only 10 and is given up
  // along with it, and 南京 finds the silence already known.
  vi.advanceTimersByTime(10_000)
  expect([await first, await second, await plan('南京两天')]).toEqual(['苏州', '杭州', '南京'].map(city => expect.stringContaining(`${city}2日`)))
  const refused = plan('去火星玩三天')
  await asked(3)
  vi.advanceTimersByTime(180_000)
  expect(await refused).toContain('去不了')

  standIn.state.mood = 'well'
  expect(await plan('杭州两天')).toContain('杭州2日')
  vi.advanceTimersByTime(600_000)
  expect(await plan('杭州两天')).toBe('模型排的行程')
  // The fourth request is the last one: while the silence lasted, 杭州 was answered without asking,
  // though the model was well again.
  await asked(4)
})
