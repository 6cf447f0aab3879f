/*
 * Checks which notices the people of a plan get and what makes these vanish again, by calls to one
 * test server. 林 owns the plan, 梅 is the friend he adds, and 郝 joins by an invitation. A new plan
 * is made before each test while server, people and follows stay, so the helpers read the current
 * plan_id and look at that plan alone. Blocks outlive a test as well, which is why the tests that
 * make one delete it at their end.
 */
import type { PlanDetail } from '@contract/records/plan'
import type { TestServer } from '../../testing'
import { beforeAll, beforeEach, expect, it } from 'vitest'
import { writeMessage } from '../../data/chat/write'
import { createPlan } from '../../data/plans/plans'
import { blocks, follows } from '../../data/schema/user'
import { freshServer } from '../../testing'

let server: TestServer
const ids = { 林: 0, 梅: 0, 郝: 0 }
type Who = keyof typeof ids
let plan_id = 0

beforeAll(async () => {
  server = await freshServer()
  for (const who of ['林', '梅', '郝'] as const)
    ids[who] = (await server.as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id
  // Following each other makes the two friends, without which addFriend would refuse in the set-up
  // of each test.
  await server.db.insert(follows).values([{ userId: ids.林, toUserId: ids.梅 }, { userId: ids.梅, toUserId: ids.林 }])
})

/** What somebody was told of this plan, the latest first. */
const heard = async (who: Who) => (await server.as(who).call('notify/Log getList', {})).data!.filter(({ path }) => path.endsWith(`=${plan_id}`) || path.includes(`=${plan_id}&`)).map(({ title, userInfo }) => `${userInfo!.id === ids.林 ? '林' : userInfo!.id === ids.梅 ? '梅' : '郝'}${title}`)
const say = (who: Who, value: string) => writeMessage(server.db, ids[who], { planId: plan_id }, { type: 'text', value })
const hasNews = async (who: Who) => ((await server.as(who).call('plan/Plan getData', { plan_id })).data as PlanDetail).has_new_msg

/** 林 has brought 梅 along, and 郝 came by the invitation. */
beforeEach(async () => {
  // The helpers read plan_id when they are called, so it must be set before the first of them
  // runs.
  plan_id = await createPlan(server.db, ids.林, { name: '湖边' })
  await server.as('林').call('plan/Friend addFriend', { plan_id, add_user_id: ids.梅 })
  const { data: id } = await server.as('林').call('plan/Friend addShareLog', { plan_id, share_group: 'all' })
  await server.as('郝').call('plan/Friend addPlan', { id: id! })
})

it('tells members who has come, until he leaves', async () => {
  // Nobody is told of what he did himself: 林 doesn't hear that 梅 was added, and 郝 hears nothing of
  // his own arrival.
  expect(await Promise.all([heard('林'), heard('梅'), heard('郝')])).toEqual([['郝加入了计划'], ['郝加入了计划', '林邀请你加入了计划'], []])
  await server.as('梅').call('Plan/plan outPlan', { plan_id })
  expect(await heard('梅')).toEqual([])
  await server.as('郝').call('Plan/plan outPlan', { plan_id })
  // With 郝 gone, the notice of his coming is withdrawn from 林 too.
  expect(await heard('林')).toEqual([])
})

it('tells of a chat once until it is seen, again of what is new then, and nobody of whom he blocked', async () => {
  await server.db.insert(blocks).values({ userId: ids.郝, toUserId: ids.梅 })
  await say('梅', '几点？')
  await say('梅', '八点？')
  // Two messages make a single notice. The writer has no news of her own words, and 郝 has none
  // because of his block.
  expect([await heard('林'), await hasNews('林'), await hasNews('梅'), await hasNews('郝')]).toEqual([['梅在计划里发了消息', '郝加入了计划'], true, false, false])
  // Seen in the list of notices, but not read.
  await server.as('林').call('notify/Log seeMsg', {})
  const unseen = async () => (await server.as('林').call('notify/Log getNotMsg', {})).data
  // Seeing the notices brings their count to 0, but the plan keeps its mark until the chat itself
  // is opened.
  expect([await unseen(), await hasNews('林')]).toEqual([0, true])
  await say('梅', '九点？')
  // The new message makes the old notice count again instead of adding a second one: 1 unseen,
  // still two in the list.
  expect([await unseen(), await heard('林')]).toEqual([1, ['梅在计划里发了消息', '郝加入了计划']])

  await server.as('林').call('chat/Log seePlanLog', { plan_id })
  expect([await heard('林'), await hasNews('林')]).toEqual([['郝加入了计划'], false])
  await say('梅', '十点')
  expect(await hasNews('林')).toBe(true)
  await server.db.delete(blocks)
})

it('a block keeps nobody from knowing who travels with him, and who has paid him', async () => {
  const block = async () => (await server.as('郝').call('friend/Black addData', { to_user_id: ids.梅 })).msg
  expect(await block()).toContain('仍同在“湖边”')
  await server.as('梅').call('Plan/plan outPlan', { plan_id })
  await server.as('林').call('plan/Friend addFriend', { plan_id, add_user_id: ids.梅 })
  await server.as('梅').call('plan/bill/Transfer addLog', { plan_id, mode: 0, to_user_id: ids.郝, price: 30 })
  expect(await heard('郝')).toEqual(['梅向你付了款，等你确认收到', '梅加入了计划'])
  await server.db.delete(blocks)
})

it('tells a receiver of a payment until he has answered', async () => {
  const pay = (mode: 0 | 1, price: number) => server.as('林').call('plan/bill/Transfer addLog', { plan_id, mode, to_user_id: ids.梅, price })
  await pay(1, 20)
  const [first, second] = [await pay(0, 30), await pay(0, 40)]
  const waiting = async () => (await heard('梅')).filter(title => title.includes('付了款')).length
  // Of the three payments only the two in mode 0 wait for an answer from 梅; the one of 20 in mode
  // 1 doesn't.
  expect([await waiting(), (await heard('郝')).length]).toEqual([2, 0])
  await server.as('梅').call('plan/bill/Transfer changeStatus', { id: first.data!, status: 1 })
  // Status -2 denies the payment, which the payer is told; removing the entry then takes that
  // notice away again.
  await server.as('梅').call('plan/bill/Transfer changeStatus', { id: second.data!, status: -2 })
  expect(await heard('林')).toContain('梅没有收到你的付款')
  await server.as('林').call('plan/bill/Transfer removeLog', { id: second.data! })
  expect(await heard('林')).not.toContain('梅没有收到你的付款')
  expect(await waiting()).toBe(0)

  // Its answer got lost, and its writer noticed that somebody else was meant.
  for (const to_user_id of [ids.梅, ids.郝])
    await server.as('林').call('plan/bill/Transfer addLog', { plan_id, mode: 0, to_user_id, price: 50, key: 'on-the-train' })
  // Both entries bear the same key, so the second replaces the first: the notice moves from 梅 to
  // 郝.
  expect([await waiting(), (await heard('郝')).length]).toEqual([0, 1])
})
