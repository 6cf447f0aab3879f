/*
 * Follows one user's money through withdrawals, a refusal at the desk and the logs. It is one
 * chain, in which each step counts on the balance that the last one left: 10.50 comes in, 10 and
 * 0.50 leave, and the refused 10 returns.
 */
import type { TestServer } from '../../testing'
import { beforeAll, expect, it } from 'vitest'
import { moveMoney } from '../../data/people/money'
import { dateText } from '../../data/timeText'
import { commands } from '../../desk/commands'
import { freshServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await freshServer()))

const lin = () => server.as('lin')
const self = async () => (await lin().call('user/Info getUserIndexInfoSelf', {})).data!
const desk = (...words: string[]) => commands.withdrawals.run({ db: server.db, settings: {} as never }, ...words)
/**
 * A date such as 2026-01-05 becomes 2026/1/5. The zeros go first, while the dashes still show
 * where they are.
 */
const today = dateText(Date.now()).replaceAll('-0', '-').replaceAll('-', '/')

it('a withdrawal leaves the balance at once, and comes back when it is refused', async () => {
  await moveMoney(server.db, (await self()).id, { cents: 1050, reason: '退款' })
  const wish = { money: '10', way: 'alipay' as const, account: '13800000001', holder: '林' }
  const first = await lin().call('user/Money withdraw', { ...wish, key: 'sent-twice' })
  expect((await lin().call('user/Money withdraw', { ...wish, key: 'sent-twice' })).data).toBe(first.data)
  // The same key with another amount is no new wish: the first id comes back, and the message says
  // that the change had no effect.
  expect(await lin().call('user/Money withdraw', { ...wish, money: 10.5, key: 'sent-twice' })).toMatchObject({ code: 1, data: first.data, msg: expect.stringContaining('没有生效') })
  // 10.50 less 10: three sends took the money once.
  expect(Number((await self()).money)).toBe(0.5)
  // 0.40 is less than 1 yuan and not the whole rest either, so neither rule allows it.
  expect(await lin().call('user/Money withdraw', { ...wish, money: 0.4 })).toMatchObject({ code: 0, msg: expect.stringContaining('1元') })
  expect(await lin().call('user/Money withdraw', wish)).toMatchObject({ code: 0, msg: '余额不足' })
  // 0.50 is under the minimum too, but it empties the balance. The second send succeeds by its
  // key, although nothing is left by then.
  const rest = { ...wish, money: 0.5, key: 'the-whole-rest' }
  expect(await lin().call('user/Money withdraw', rest)).toMatchObject({ code: 1 })
  expect(await lin().call('user/Money withdraw', rest)).toMatchObject({ code: 1 })

  expect(await desk('refuse', String(first.data))).toContain('done')
  // A second refusal finds nothing to refuse, so the money can't come back twice.
  expect(await desk('refuse', String(first.data))).toContain('no withdrawal')
  expect(Number((await self()).money)).toBe(10)
  expect((await lin().call('user/Money getWithdrawLog', {})).data?.map(row => [row.money, row.status, row.apply_info])).toEqual([[0.5, 'waiting', '林 ****0001'], [10, 'refused', '林 ****0001']])

  const log = (await lin().call('money.walletLog', { wallet_type: 'money', status: 'all', date: `${today}-${today}` })).data!
  // In came 10.50 and the returned 10, out went 10 and 0.50: four entries.
  expect(log).toMatchObject({ income: 20.5, expend: -10.5, wallet_logs: { last_page: 1, data: { length: 4 } } })
  expect((await lin().call('money.walletLog', { wallet_type: 'money', status: 'reduce', date: '2020/1/1-2020/1/2' })).data?.wallet_logs.data).toEqual([])
  expect((await lin().call('user/Money getMoneyLog', {})).data?.map(row => row.wallet)).toEqual([10, -0.5, -10, 10.5])
})
