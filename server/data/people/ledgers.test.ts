/*
 * Checks that experience and money on an account always agree with their log rows, also when calls
 * run at once or a transaction fails. The tests share one database and two users, so the expected
 * numbers build on what ran before.
 */
import type { Database } from '../database'
import { eq, sum } from 'drizzle-orm'
import { beforeAll, expect, it } from 'vitest'
import { freshDatabase } from '../../testing/freshDatabase'
import { expLog, moneyLog } from '../schema/ledger'
import { users } from '../schema/user'
import { gainExp } from './experience'
import { moveMoney } from './money'

let db: Database
beforeAll(async () => {
  db = (await freshDatabase()).db
  // In a fresh database these two get the ids 1 and 2, which the tests use directly.
  await db.insert(users).values([{ nickname: '小满' }, { nickname: '大熊' }])
})

async function account(userId: number) {
  const [user] = await db.select({ exp: users.exp, money: users.money }).from(users).where(eq(users.id, userId))
  return user
}

it('gives experience once for each deed', async () => {
  const medal = { deed: 'medal 3', exp: 20, memo: '获得勋章' }
  // Three calls at once for the same deed: one may win. A second deed then brings user 1 to 40,
  // and user 2 can earn the first deed for himself.
  const told = await Promise.all([1, 2, 3].map(() => gainExp(db, 1, medal)))
  expect(told.filter(Boolean)).toHaveLength(1)
  expect(await gainExp(db, 1, { ...medal, deed: 'medal 4' })).toBe(true)
  expect(await gainExp(db, 2, medal)).toBe(true)
  expect([(await account(1))?.exp, (await account(2))?.exp]).toEqual([40, 20])
  expect(await db.$count(expLog)).toBe(3)
})

it('keeps a balance to the cent, never below 0, with a row for each change', async () => {
  for (const cents of [1990, 10, -1])
    expect(await moveMoney(db, 1, { cents, reason: '退款' })).toBe(true)
  // Together they are more than there is.
  const spent = await Promise.all([1, 2, 3].map(() => moveMoney(db, 1, { cents: -700, reason: '提现' })))
  // 1990 + 10 - 1 leaves 1999 cents. Two times 700 fits, a third does not, so 599 remain.
  expect(spent.filter(Boolean)).toHaveLength(2)
  expect((await account(1))?.money).toBe('5.99')
  expect(await db.select({ cents: sum(moneyLog.cents).mapWith(Number) }).from(moneyLog)).toEqual([{ cents: 599 }])
})

it('changes nothing when what caused it fails', async () => {
  const before = await account(1)
  await expect(db.transaction(async (tx) => {
    await moveMoney(tx, 1, { cents: 500, reason: '退款' })
    await gainExp(tx, 1, { deed: 'task 1', exp: 5, memo: '任务' })
    throw new Error('broken')
  })).rejects.toThrow('broken')
  expect(await account(1)).toEqual(before)
  // True here proves that the rollback took the log row too; otherwise the deed would count as
  // done.
  expect(await gainExp(db, 1, { deed: 'task 1', exp: 5, memo: '任务' })).toBe(true)
})
