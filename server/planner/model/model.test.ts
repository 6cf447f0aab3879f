import { startStandIn } from '@tests/standIn'
import { expect, it, onTestFinished, vi } from 'vitest'
import { workOut } from '../index'

it.each([
  ['wish', '杭州一天，想去灵隐寺', 'well', '模型排的行程'],
  ['note', '第一天 灵隐寺\n第二天 雷峰塔，两天都晴', 'well', '模型排的行程'],
  // This model doesn't know the place by its nickname; we do.
  ['note', '广州一天\n第一天 小蛮腰', 'well', '广州一天'],
  ['wish', '杭州两天', 'wrong', '杭州2日 · 西湖'],
  ['wish', '杭州两天', 'refusing', '杭州2日 · 西湖'],
] as const)('with a language model, %s: %s (which is %s)', async (kind, text, mood, name) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const standIn = await startStandIn()
  onTestFinished(() => standIn.stop())
  standIn.state.mood = mood
  expect((await workOut(kind, text, { aiUrl: standIn.settings.AI_URL, aiKey: '', aiModel: 'small' })).name).toBe(name)
})
