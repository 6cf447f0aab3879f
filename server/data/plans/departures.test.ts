/*
 * Checks what remains of a plan, its diary and its debts when people leave, delete it or close
 * their accounts. Most cases run once for each way in which an author can end a plan. They set up
 * people, a plan and an expense, let the author go, and then read the tables directly or call the
 * server as those who are left. The order of joining, leaving and blocking before the end decides
 * what each case proves.
 */
import type { Database } from '../database'
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { eq } from 'drizzle-orm'
import { expect, it } from 'vitest'
import { storePrefix } from '../../services/bucket'
import { settings } from '../../settings'
import { freshServer } from '../../testing'
import { closeAccount } from '../people/closing'
import { diaryPosts } from '../schema/diary'
import { planMarks, plans } from '../schema/plan'
import { saveBill } from './billSave'
import { leavePlan } from './departures'
import { addMember } from './members'
import { createPlan, removePlan } from './plans'

/**
 * Both endings take the same arguments, so a case can run either one; closing an account has no
 * use for the plan's id.
 */
const ends: [string, (db: Database, author: number, planId: number) => Promise<unknown>][] = [
  ['deletes it', removePlan],
  ['closes his account', (db, author) => closeAccount(db, author)],
]

it.each(ends)('whom the author has blocked gets nothing of a plan when he %s', async (_, end) => {
  const server = await freshServer()
  const { db } = server
  const idOf = async (who: string) => (await server.as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id
  const [author, rude, friend] = [await idOf('author'), await idOf('rude'), await idOf('friend')]
  // The first plan has a friend who can take it over, while the second has nobody but the blocked
  // one.
  const [shared, alone] = [await createPlan(db, author, { name: '湖边', show_status: 'all', copy_group: 'pay' }), await createPlan(db, author, { name: '海边', show_status: 'all' })]
  // The rude one joins the shared plan before the friend. By order of joining it would fall to
  // him, so the block has to be what passes him over.
  for (const [planId, userId] of [[shared, rude], [shared, friend], [alone, rude]] as const)
    await addMember(db, planId, userId)
  // He collects the second plan as well, to show that a blocked person's mark doesn't keep it
  // alive.
  await server.as('rude').call('plan/Collect edit', { plan_id: alone, type: 1 })
  // The invitation is made while the first author still owns the plan, and is tried again after it
  // has changed hands.
  const { data: id } = await server.as('author').call('plan/Friend addShareLog', { plan_id: shared, share_group: 'all' })
  await server.as('author').call('friend/Black addData', { to_user_id: rude })
  for (const planId of [shared, alone])
    await end(db, author, planId)

  // One row is left: the shared plan, now the friend's and private, with its paid copying turned
  // to 'self'. The other plan is gone in spite of the membership and the mark.
  expect(await db.select({ id: plans.id, userId: plans.userId, showStatus: plans.showStatus, copyGroup: plans.copyGroup }).from(plans)).toEqual([{ id: shared, userId: friend, showStatus: 'self', copyGroup: 'self' }])
  expect([(await server.as('rude').call('plan/Plan getData', { plan_id: shared })).code, (await server.as('rude').call('plan/Friend addPlan', { id: id! })).code]).toEqual([3, 0])
})

it('who closes his account with sums open is told so before, and the others after', async () => {
  const server = await freshServer()
  const { db } = server
  const idOf = async (who: string) => (await server.as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id
  const [lin, mei, hao] = [await idOf('lin'), await idOf('mei'), await idOf('hao')]
  const plan_id = await createPlan(db, lin, { name: '山<b>里' })
  for (const id of [mei, hao])
    await addMember(db, plan_id, id)
  // 800 split between Lin and Mei leaves Lin owing 400. Hao travels along but shares nothing, so
  // he should neither be warned of this sum nor hear of the closing.
  await saveBill(db, mei, { id: -1, plan_id, group_icon: 'a', group_name: '住宿', price: 800, pay_time: 1_790_000_000, need_aa: 1, aa_user_ids: [lin, mei] })
  const warned = async (who: string) => (await server.as(who).call('common.richText', { id: 4 })).data!.content
  // The plan's name goes into rich text, so its tags must arrive escaped.
  expect([await warned('lin'), await warned('hao')]).toEqual([expect.stringContaining('山&lt;b&gt;里：待付400元'), expect.not.stringContaining('400')])
  await closeAccount(db, lin)
  const heard = async (who: string) => (await server.as(who).call('notify/Log getList', {})).data!.filter(({ title }) => title.includes('注销')).length
  expect([await heard('mei'), await heard('hao')]).toEqual([1, 0])
})

it.each(ends)('who has left keeps his diary and what he is owed when the last one in a plan %s', async (_, end) => {
  const server = await freshServer()
  const { db } = server
  const idOf = async (who: string) => (await server.as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id
  const [lin, mei, buyer] = [await idOf('lin'), await idOf('mei'), await idOf('buyer')]
  const plan_id = await createPlan(db, lin, { name: '湖边', show_status: 'all' })
  await addMember(db, plan_id, mei)
  // The buyer isn't a member; this mark alone gives him a claim to the days.
  await db.insert(planMarks).values({ planId: plan_id, userId: buyer, kind: 'paid' })
  await db.insert(diaryPosts).values([lin, mei].map(userId => ({ planId: plan_id, userId, title: '雾' })))
  // No sharers are named, so the 60 is split between both travellers and Mei is owed 30.
  await saveBill(db, mei, { id: -1, plan_id, group_icon: 'a', group_name: '住宿', price: 60, pay_time: 1_790_000_000, need_aa: 1 })
  // Mei leaves first, so that Lin is the last one travelling and the plan has no heir when he ends
  // it.
  await leavePlan(db, plan_id, mei)
  await end(db, lin, plan_id)

  expect((await server.as('mei').call('plan/Comment getAll', {})).data).toHaveLength(1)
  expect((await server.as('mei').call('plan/bill/Ainfo getAboutMyList', { plan_id })).data).toMatchObject([{ user_id: lin, aaInfo: { needGetMoney: 30 } }])
  expect((await server.as('mei').call('notify/Log getList', {})).data!.at(-1)).toMatchObject({ title: '你已不在这个计划里，还有账目没有结清' })
  // What he wrote himself goes, and whoever has paid for the days reads nothing else.
  expect((await db.select().from(diaryPosts)).map(({ userId }) => userId)).toEqual([mei])
  expect([(await server.as('buyer').call('plan/Plan getData', { plan_id })).code, (await server.as('buyer').call('plan/Comment getList', { plan_id })).data]).toEqual([1, []])

  // Without marks and diary entries the debt alone holds the plan. Once both accounts are closed
  // nobody with an open account stands in its book, and the row must go.
  await db.delete(planMarks)
  await db.delete(diaryPosts)
  for (const person of [lin, mei])
    await closeAccount(db, person)
  expect(await db.$count(plans, eq(plans.id, plan_id))).toBe(0)
})

it.each(ends)('no photo stays of a plan that is kept for its debts alone when its author %s', async (_, end) => {
  const server = await freshServer()
  const { db } = server
  const idOf = async (who: string) => (await server.as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id
  const [lin, mei] = [await idOf('lin'), await idOf('mei')]
  const [day] = newDays(1)
  // The photo lies in the app's own store and belongs to an item of the days, so the plan could
  // have taken it as its cover.
  day!.componentList = [newItem({ ...blankValue('location'), img: `${storePrefix(settings)}place.jpg` })]
  const plan_id = await createPlan(db, lin, { name: '湖边', plan_json: { list: [day!], map: {} } })
  await addMember(db, plan_id, mei)
  await saveBill(db, mei, { id: -1, plan_id, group_icon: 'a', group_name: '住宿', price: 60, pay_time: 1_790_000_000, need_aa: 1 })
  // The debt to Mei keeps the row although nobody else travels in it.
  await leavePlan(db, plan_id, mei)
  await end(db, lin, plan_id)
  // The name survives so that the debt can still be told apart, but the cover is the drawn
  // landscape again.
  expect(await db.select({ name: plans.name, image: plans.image }).from(plans)).toEqual([{ name: '湖边', image: `/pictures/scene/${plan_id}.svg` }])
})

it('a plan that outlived its author stays with those who have collected it, whomever its last traveller has blocked', async () => {
  const server = await freshServer()
  const { db } = server
  const idOf = async (who: string) => (await server.as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id
  const [lin, mei, fan] = [await idOf('lin'), await idOf('mei'), await idOf('fan')]
  const plan_id = await createPlan(db, lin, { name: '湖边', show_status: 'all', plan_type: '9' })
  await addMember(db, plan_id, mei)
  await saveBill(db, mei, { id: -1, plan_id, group_icon: 'a', group_name: '住宿', price: 60, pay_time: 1_790_000_000, need_aa: 1 })
  // Mei has to leave before Lin closes his account; as a member he would inherit the plan.
  await leavePlan(db, plan_id, mei)
  await server.as('fan').call('plan/Collect edit', { plan_id, type: 1 })
  // Mei was never the author, so his block must not cost the fan the plan. Marks are weighed
  // against blocks with the author alone.
  await server.as('mei').call('friend/Black addData', { to_user_id: fan })
  // After Lin's closing the debt to Mei could still hold the plan. After Mei's nobody in the book
  // has an open account, so the fan's mark has to hold it by itself.
  for (const person of [lin, mei]) {
    await closeAccount(db, person)
    expect((await server.as('fan').call('plan/Plan getData', { plan_id })).data).toMatchObject({ name: '湖边', is_collect: true })
  }
})
