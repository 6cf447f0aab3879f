/*
 * Runs one trip with three bills and two diary posts through the handlers and checks that each
 * view adds up the same money. Rows go straight into the tables, so dates, payers and the link to
 * a diary post are exactly known. Members see the whole sum of 130.5, while a stranger sees only
 * the 20.5 that hangs on a diary post. The order matters: the post is deleted last, because its
 * bill goes with it.
 */
import { expect, it } from 'vitest'
import { addMember } from '../../data/plans/members'
import { createPlan } from '../../data/plans/plans'
import { bills } from '../../data/schema/bill'
import { diaryPosts } from '../../data/schema/diary'
import { freshServer } from '../../testing'

it('tells members what a trip has cost, and others what its diary tells', async () => {
  const { db, as } = await freshServer()
  const idOf = async (who: string) => (await as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id
  const [lin, mei] = [await idOf('lin'), await idOf('mei')]
  const plan_id = await createPlan(db, lin, { name: '湖边' })
  await addMember(db, plan_id, mei)
  // Both moments fall on 1 May in UTC (14:00 and 22:00) but on two days at +08:00. Grouping by UTC
  // day would put everything on one day and fail the day checks below.
  const evening = new Date('2026-05-01T22:00:00+08:00')
  const morning = new Date('2026-05-02T06:00:00+08:00')
  const [first] = await db.insert(diaryPosts).values([{ happenedAt: evening }, { happenedAt: morning }].map(moment => ({ planId: plan_id, userId: lin, addressName: '断桥', ...moment }))).returning()
  // Fields in more come last, so they can replace the default paidAt or add sharers and a diary
  // post.
  const bill = (payerId: number, category: string, price: number, more = {}) => ({ planId: plan_id, userId: lin, payerId, icon: 'cup', category, price, paidAt: evening, ...more })
  await db.insert(bills).values([
    bill(lin, '美食', 20.5, { diaryPostId: first!.id }),
    bill(mei, '住宿', 100, { isShared: true, sharers: [lin, mei], paidAt: morning }),
    bill(lin, '美食', 10),
  ])

  // 20.5 + 100 + 10 = 130.5 in all; lin paid 20.5 + 10 = 30.5.
  expect((await as('mei').call('plan/bill/Info getInfo', { plan_id })).data).toMatchObject({ all_price: 130.5, budget_price: 0, friendList: [{ pay_number: 30.5 }, { pay_number: 100 }] })
  expect((await as('mei').call('plan/bill/Info getGroupList', { plan_id })).data).toMatchObject([{ group_name: '住宿', price_all: 100 }, { group_name: '美食', price_all: 30.5 }])
  const entries = (await as('mei').call('plan/bill/Log getLogList', { plan_id })).data!
  // Two sharers of 100 bear 50 each. A bill that is not shared has an empty text there, not 0.
  expect(entries.map(({ dayTimeStr, aa_pay_price }) => [dayTimeStr, aa_pay_price])).toEqual([['2026-05-02', 50], ['2026-05-01', ''], ['2026-05-01', '']])
  expect((await as('mei').call('plan/bill/Log getLogList', { plan_id, group_name: '美食' })).data).toHaveLength(2)

  expect((await as('mei').call('plan/bill/Info getDayList', { plan_id })).data).toEqual([{ day: '2026-05-02', price_all: 100 }, { day: '2026-05-01', price_all: 30.5 }])
  expect((await as('mei').call('plan/bill/Log getLogList', { plan_id, day: '2026-05-01' })).data).toHaveLength(2)

  // Two posts on two days at the same place make two entries but one address.
  const figures = { title: '湖边', day: 2, log_count: 2, address_count: 1 }
  expect((await as('mei').call('plan/Comment getPlayInfo', { plan_id })).data).toEqual({ ...figures, price_all: 130.5 })
  expect((await as('stranger').call('plan/Comment getPlayInfo', { plan_id })).data).toEqual({ ...figures, price_all: 20.5 })
  expect((await as('stranger').call('plan/Comment getList', { plan_id })).data).toMatchObject([{ to_bill: 0 }, { to_bill: 1, buy_price: 20.5 }])

  await as('mei').call('plan/Ing edit', { plan_id, type: 1 })
  expect((await as('mei').call('plan/Ing getList', {})).data).toMatchObject([{ play_info: { user_count: 2, price_all: 130.5, log_count: 2 } }])
  // Deleting the post takes its bill of 20.5 along: 130.5 - 20.5 = 110.
  await as('lin').call('plan/Comment deleteData', { id: first!.id })
  expect((await as('mei').call('plan/bill/Info getInfo', { plan_id })).data!.all_price).toBe(110)
})
