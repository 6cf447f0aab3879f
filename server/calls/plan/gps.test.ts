/*
 * Checks who appears in a plan's list of positions as members report, block one another, fall
 * silent and leave. It is one test whose steps build on each other.
 */
import { eq, sql } from 'drizzle-orm'
import { expect, it } from 'vitest'
import { removeMember } from '../../data/plans/departures'
import { addMember } from '../../data/plans/members'
import { createPlan } from '../../data/plans/plans'
import { planPositions } from '../../data/schema/plan'
import { freshServer } from '../../testing'

it('members see where the others are, for as long as they tell it and belong to the plan', async () => {
  const { db, as } = await freshServer()
  const idOf = async (who: string) => (await as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id
  const [lin, mei, bo] = [await idOf('lin'), await idOf('mei'), await idOf('bo')]
  const plan_id = await createPlan(db, lin, { name: '湖边' })
  await addMember(db, plan_id, mei)
  await addMember(db, plan_id, bo)
  // Sorted, so that the order of the rows doesn't matter.
  const seen = async () => (await as('lin').call('plan/Gps getUserGpsList', { plan_id })).data!.map(({ userInfo, latitude }) => [userInfo.nickname, latitude]).sort()

  // Mei reports twice, and the later 30.4 must replace 30.2 instead of adding a second entry.
  for (const [who, latitude] of [['lin', 30.1], ['mei', 30.2], ['bo', 30.3], ['mei', 30.4]] as const)
    await as(who).call('plan/Gps editUserGps', { plan_id, latitude, longitude: 120 })
  expect(await seen()).toEqual([['bo', 30.3], ['lin', 30.1], ['mei', 30.4]])

  // Mei has blocked bo: neither sees where the other is.
  await as('mei').call('friend/Black addData', { to_user_id: bo })
  // Blocked members still see themselves and lin, who is no party to the block.
  const seenBy = async (who: string) => (await as(who).call('plan/Gps getUserGpsList', { plan_id })).data!.map(({ user_id }) => user_id)
  expect([await seenBy('bo'), await seenBy('mei')]).toEqual([[lin, bo], [lin, mei]])

  // Backdating the row by 16 seconds stands in for waiting. Lin then drops out even of his own
  // list, bo by leaving, and mei remains.
  await db.update(planPositions).set({ at: sql`now() - interval '16 seconds'` }).where(eq(planPositions.userId, lin))
  await removeMember(db, plan_id, bo)
  expect(await seen()).toEqual([['mei', 30.4]])
})
