/*
 * Closes accounts while another transaction still holds something that the closing needs. Each
 * test takes a first lock, starts `closeAccount` beside it, pauses, and then goes on to further
 * rows. If the two took their locks in opposite orders, Postgres would end one of them with a
 * deadlock error. The tests run only where DATABASE_URL is set.
 */
import type { Database } from '../database'
import process from 'node:process'
import { setTimeout as pause } from 'node:timers/promises'
import { eq } from 'drizzle-orm'
import { expect, it } from 'vitest'
import { freshDatabase } from '../../testing/freshDatabase'
import { hold } from '../lock'
import { leavePlan } from '../plans/departures'
import { addMember } from '../plans/members'
import { createPlan } from '../plans/plans'
import { checkIns, places } from '../schema/place'
import { planMarks, plans } from '../schema/plan'
import { sentKeys } from '../schema/sent'
import { userLabels, users } from '../schema/user'
import { closeAccount } from './closing'
import { gainExp } from './experience'

it.runIf(process.env.DATABASE_URL)('closes while the user is still storing something, and neither waits for the other', async () => {
  const { db } = await freshDatabase()
  const [user] = await db.insert(users).values({ mobile: '13900000000' }).returning()
  const { id } = user!
  let closing: ReturnType<typeof closeAccount> | undefined
  await db.transaction(async (tx) => {
    await tx.insert(userLabels).values({ userId: id, group: 'location', name: '海边' })
    // Not awaited before the transaction is through: the closing may be waiting for it, and then
    // neither would end.
    closing = closeAccount(db, id)
    // Gives the closing time to run into what is held here; without it the two might just follow
    // each other.
    await pause(300)
    // Updates the user's row, which the closing's transaction locks too. So that one must not wait
    // for this one while it has the row; `forgetIdentities` therefore comes after its commit.
    await gainExp(tx, id, { deed: 'plan', exp: 20, memo: '创建旅行计划' })
  })
  // Undefined means closed; a refusal would be a text.
  expect(await closing).toBeUndefined()
  expect(await db.select().from(users).where(eq(users.id, id))).toMatchObject([{ mobile: null, closedAt: expect.any(Date) }])
})

it.runIf(process.env.DATABASE_URL)('closes while the user is being taken out of a plan that he likes', async () => {
  const { db } = await freshDatabase()
  const [author, friend] = (await db.insert(users).values([{}, {}]).returning()).map(({ id }) => id) as [number, number]
  const planId = await createPlan(db, author, { name: '湖边' })
  await addMember(db, planId, friend)
  await db.insert(planMarks).values({ planId, userId: friend, kind: 'like' })
  let closing: ReturnType<typeof closeAccount> | undefined
  await db.transaction(async (tx) => {
    // The plan comes first here, as in the closing, which asks for the plans before it locks the
    // user's row. It can so wait for the plan without keeping that row from `leavePlan`.
    await hold(tx, plans, planId)
    closing = closeAccount(db, friend)
    await pause(300)
    await leavePlan(tx, planId, friend)
  })
  expect(await closing).toBeUndefined()
})

// Each case begins with another lock: the plan, the keys of what was sent, or a new check-in at
// his own place. All go on to the plan and then to the user's row, the order that `closeAccount`
// keeps as well.
it.runIf(process.env.DATABASE_URL).each([
  ['writes of a trip for the square', (tx: Database, planId: number) => hold(tx, plans, planId)],
  ['sends that again', (tx: Database) => tx.select().from(sentKeys).for('update')],
  ['says that he was at a place that he has added', (tx: Database, _: number, userId: number) => tx.insert(checkIns).values({ userId, placeId: 1, score: 5 })],
])('closes while the user %s', async (_, begin) => {
  const { db } = await freshDatabase()
  const [{ id }] = (await db.insert(users).values({}).returning()) as [typeof users.$inferSelect]
  const planId = await createPlan(db, id, { name: '湖边' })
  await db.insert(sentKeys).values({ userId: id, kind: 'diary', key: 'without an answer' })
  await db.insert(places).values({ id: 1, name: '茶摊', latitude: 30, longitude: 120, addedBy: id })
  let closing: ReturnType<typeof closeAccount> | undefined
  await db.transaction(async (tx) => {
    await begin(tx, planId, id)
    closing = closeAccount(db, id)
    await pause(300)
    await hold(tx, plans, planId)
    await gainExp(tx, id, { deed: 'post', exp: 20, memo: '发布动态' })
  })
  expect(await closing).toBeUndefined()
  // The keys are deleted last, outside the closing's transaction, so even rows that were locked
  // above are gone by now.
  expect(await db.$count(sentKeys)).toBe(0)
})
