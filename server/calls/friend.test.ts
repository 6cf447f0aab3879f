/*
 * Checks follows, friends and blocks by calling one fresh server as lin, mei and hao, whose ids
 * are collected before the first test. What one test leaves behind is still there in the next, so
 * a new follow or block can change what later lists and counts show. The helpers take names and
 * look the ids up, and a name left undefined asks as a signed-out reader.
 */
import process from 'node:process'
import { setTimeout as pause } from 'node:timers/promises'
import { beforeAll, expect, it } from 'vitest'
import { setBlock } from '../data/people/social'
import { freshServer } from '../testing'

let server: Awaited<ReturnType<typeof freshServer>>
const ids: Record<string, number> = {}

beforeAll(async () => {
  server = await freshServer()
  for (const name of ['lin', 'mei', 'hao'])
    ids[name] = (await server.as(name).call('user/Info getUserIndexInfoSelf', {})).data!.id
})

/**
 * Type 1 follows and type 0 ends the follow.
 */
const follow = (who: string, whom: string, type: 0 | 1 = 1) => server.as(who).call('friend/Follow editFollow', { to_user_id: ids[whom]!, type })
async function names(who: string | undefined, list: 'friend/Follow myFollow' | 'friend/Follow getMyFans' | 'friend/Friend getMyFriendList', search = '') {
  return (await server.as(who).call(list, { page: 1, search })).data?.map(row => row.userInfo.nickname)
}

it('who follow each other are friends, in every list', async () => {
  expect(await follow('lin', 'mei')).toMatchObject({ code: 1, data: true })
  // Following twice must count once: mei stands in the list a single time, and she gets a single
  // notice, which is checked below.
  await follow('lin', 'mei')
  await follow('lin', 'hao')
  await follow('mei', 'lin')

  // The latest follow comes first, so hao stands before mei. Only mei follows back, which makes
  // her the only friend.
  expect([await names('lin', 'friend/Follow myFollow'), await names('lin', 'friend/Follow getMyFans'), await names('lin', 'friend/Friend getMyFriendList')])
    .toEqual([['hao', 'mei'], ['mei'], ['mei']])
  // The search ignores case, so 'ME' finds mei, and takes '%' as a plain character, not as SQL's
  // wildcard. A signed-out reader gets an empty list, not an error.
  expect([await names('lin', 'friend/Follow myFollow', 'ME'), await names('lin', 'friend/Follow myFollow', '%'), await names(undefined, 'friend/Follow myFollow')])
    .toEqual([['mei'], [], []])
  expect((await server.as('lin').call('user/Info getUserIndexInfo', { get_id: ids.mei! })).data).toMatchObject({ is_follow: true, is_friend: true })
  // is_follow is seen from the reader: lin follows hao, but hao doesn't follow lin.
  expect((await server.as('hao').call('user/Info getUserIndexInfo', { get_id: ids.lin! })).data).toMatchObject({ is_follow: false, is_friend: false })
  expect((await server.as('mei').call('notify/Log getNotMsg', {})).data).toBe(1)

  // The answer's data is the new state. One side leaving ends the friendship, though mei still
  // follows lin.
  expect(await follow('lin', 'mei', 0)).toMatchObject({ code: 1, data: false })
  expect(await names('lin', 'friend/Friend getMyFriendList')).toEqual([])
})

it('a block ends the follows, forbids new ones, and can be lifted', async () => {
  await follow('mei', 'hao')
  expect(await server.as('hao').call('friend/Black addData', { to_user_id: ids.mei! })).toMatchObject({ code: 1 })
  expect(await names('mei', 'friend/Follow myFollow')).not.toContain('hao')
  expect(await follow('mei', 'hao')).toMatchObject({ code: 0 })
  // Both flags are seen from the reader, mei: be_black says that hao has blocked her,
  // is_in_you_black that she has blocked him.
  expect((await server.as('mei').call('user/Info getUserIndexInfo', { get_id: ids.hao! })).data).toMatchObject({ be_black: true, is_in_you_black: false })
  expect((await server.as('hao').call('friend/Black getList', { page: 1 })).data).toMatchObject([{ id: ids.mei, nickname: 'mei' }])
  expect((await server.as('mei').call('user/Common searchUser', { search: 'hao' })).data).toEqual([])

  const { data: plan_id } = await server.as('hao').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', show_status: 'all', plan_type: '9' } })
  const heard = async () => (await server.as('hao').call('notify/Log getNotMsg', {})).data
  // Earlier follows may have left notices, so the count is compared with itself and not with a
  // fixed number.
  const before = await heard()
  await server.as('mei').call('plan/Like edit', { plan_id: plan_id!, type: 1 })
  expect(await heard()).toBe(before)
  const plansSeenBy = async (who: string) => (await server.as(who).call('plan/info getUserList', { user_id: ids.hao! })).data?.length
  // The plan is open to everybody, as lin's 1 shows, so the block alone keeps it from mei.
  expect([await plansSeenBy('mei'), await plansSeenBy('lin')]).toEqual([0, 1])

  await server.as('hao').call('friend/Black removeData', { to_user_id: ids.mei! })
  expect(await follow('mei', 'hao')).toMatchObject({ code: 1 })
})

it.runIf(process.env.DATABASE_URL)('nobody slips in while he is being blocked', async () => {
  let following: ReturnType<typeof follow> | undefined
  await server.db.transaction(async (tx) => {
    await setBlock(tx, ids.lin!, ids.hao!, true)
    // Not awaited here: the follow may have to wait until this transaction ends, and waiting for
    // it inside would then hang both. The pause gives it time to reach the database while the
    // block isn't committed yet.
    following = follow('hao', 'lin')
    await pause(300)
  })
  expect(await following).toMatchObject({ code: 0 })
  // Lifted so that the block isn't carried into the next test.
  await setBlock(server.db, ids.lin!, ids.hao!, false)
})

it('nobody follows himself or somebody who isn\'t there', async () => {
  expect([await follow('lin', 'lin'), await server.as('lin').call('friend/Follow editFollow', { to_user_id: 999, type: 1 })]).toMatchObject([{ code: 0 }, { code: 0 }])
})
