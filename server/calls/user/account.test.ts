/*
 * Tests the closing of an account from the first code to what remains in the database and on disk.
 * Most tests go through the server's calls, as a client would, and then look into the tables
 * directly; some use the desk command for the same work. A closing takes three steps in order: a
 * code is sent, the code is exchanged for a key, and the key closes the account. The helpers
 * askKey and close run these steps for the user in me.
 */
import type { PlanModel } from '@contract/calls/plan/plans'
import { access, mkdir, writeFile } from 'node:fs/promises'
import { dirname } from 'node:path'
import { eq, inArray } from 'drizzle-orm'
import { beforeEach, expect, it } from 'vitest'
import { leaveAgain } from '../../data/people/closing'
import { addMember } from '../../data/plans/members'
import { createPlan } from '../../data/plans/plans'
import { stores } from '../../data/schema/city'
import { diaryPosts } from '../../data/schema/diary'
import { withdrawals } from '../../data/schema/ledger'
import { planMarks, plans } from '../../data/schema/plan'
import { posts } from '../../data/schema/post'
import { addresses } from '../../data/schema/shop'
import { closings, users } from '../../data/schema/user'
import { addAddress } from '../../data/shop/addresses'
import { rememberFile } from '../../data/uploads/files'
import { removeLeftFiles } from '../../data/uploads/leftFiles'
import { usersCommand } from '../../desk/commands/users'
import { settings } from '../../settings'
import { freshServer } from '../../testing'
import { uploadAt } from '../../uploads/folder'

const mobile = '13800000009'
/**
 * A data folder apart from the usual one, since these tests write picture files and let
 * removeLeftFiles delete some.
 */
const here = { ...settings, dataFolder: '.cache/test-data' }
let server: Awaited<ReturnType<typeof freshServer>>
let me: number
/**
 * The server's as accepts a nickname or an id. This turns the first into the second, which the
 * table checks need.
 */
const idOf = async (nickname: string) => (await server.as(nickname).call('user/Info getUserIndexInfoSelf', {})).data!.id

beforeEach(async () => {
  server = await freshServer()
  me = await idOf('小满')
  // Only this user gets a number. 大熊 stays without one, which the test of the unbound refusal
  // relies on.
  await server.db.update(users).set({ mobile }).where(eq(users.id, me))
})

async function askKey() {
  const { msg } = await server.as(me).call('user/Account sendSms', {})
  // The reply to sendSms carries the code in its message here, so the test reads the four digits
  // from there. If none are found, an empty code is sent and no key comes back.
  const reply = await server.as(me).call('user/Account checkSms', { code: /\d{4}/.exec(msg ?? '')?.[0] ?? '', note: '其他原因', images: [] })
  return reply.data!
}
const close = async () => server.as(me).call('user/Account closeUser', { code_key: await askKey() })

it('closes an account with a key of its own, once, and frees its number', async () => {
  const other = await idOf('大熊')
  const code_key = await askKey()
  // A key belongs to the user who asked for it; in the hands of another it closes nothing.
  expect(await server.as(other).call('user/Account closeUser', { code_key })).toMatchObject({ code: 0 })
  // Moves the permission 11 minutes into the past, beyond the life of a key, so that even its
  // owner is refused next. The successful close afterwards asks for a new key.
  await server.db.update(closings).set({ at: new Date(Date.now() - 11 * 60_000) })
  expect(await server.as(me).call('user/Account closeUser', { code_key })).toMatchObject({ code: 0 })
  expect(await close()).toMatchObject({ code: 1 })

  expect(await server.as(me).call('user/Info getUserIndexInfoSelf', {})).toMatchObject({ code: 401 })
  expect(await server.call('user/Info getUserIndexInfo', { get_id: me })).toMatchObject({ data: 0 })
  const { msg } = await server.call('user/Login sendLoginCode', { mobile })
  const { data } = await server.call('user/Login smsLogin', { mobile, code: /\d{4}/.exec(msg ?? '')![0] })
  // Sent with the raw token of the fresh login, to see which account that token really leads to.
  const reply = await server.app.inject({ method: 'POST', url: '/api/user/Info/getUserIndexInfoSelf', headers: { token: data!.token } })
  // The number can be used again at once, but it opens a new account and does not bring back the
  // closed one.
  expect(reply.json().data.id).not.toBe(me)
})

it('a code for another purpose closes nothing, and nobody without a number gets one', async () => {
  // This code goes to the same number but for changing it, so only the purpose sets it apart from
  // a closing code.
  const { msg } = await server.as(me).call('user/Login changeMobileCode', { mobile })
  const code = /\d{4}/.exec(msg ?? '')![0]
  expect(await server.as(me).call('user/Account checkSms', { code, note: '', images: [] })).toMatchObject({ code: 0 })
  expect(await server.as('大熊').call('user/Account sendSms', {})).toMatchObject({ code: 0, msg: '请先绑定手机号' })
})

it('leaves to others what they need, and takes the rest along', async () => {
  const { db } = server
  const [reader, bear] = [await idOf('读者'), await idOf('大熊')]
  const plan = (model: Partial<PlanModel>) => createPlan(db, me, { name: '计划', plan_type: '9', show_status: 'all', ...model } as PlanModel)
  const forSale = { copy_group: 'pay', copy_price: '5' } as const
  // Six plans, one for each fate: nobody else uses alone, two members share shared, a reader has
  // collected collected and hidden, and has paid for sold and offered. hidden is visible to its
  // author only, so the reader's mark should not save it.
  const [alone, shared, collected, sold, offered, hidden] = [await plan({}), await plan({}), await plan({}), await plan({ ...forSale, show_status: 'follow' }), await plan(forSale), await plan({ show_status: 'self' })]
  await addMember(db, shared, bear)
  await addMember(db, shared, reader)
  await db.insert(planMarks).values([collected, hidden].map(planId => ({ planId, userId: reader, kind: 'collect' as const })))
  await db.insert(planMarks).values([sold, offered].map(planId => ({ planId, userId: reader, kind: 'paid' as const })))
  // One diary entry in a plan that passes to somebody else and one in a plan that stays with the
  // closed account.
  await db.insert(diaryPosts).values([shared, collected].map(planId => ({ planId, userId: me, title: '第一天' })))

  const post = { type: 'image' as const, title: '海边' }
  const [, others] = await db.insert(posts).values([{ ...post, userId: me }, { ...post, userId: bear }]).returning()
  // The like raises a counter on a post of somebody else; after the closing it has to be back at
  // 0.
  await server.as(me).call('square/Like like', { pid: others!.id, group: 'square', type: 1 })
  await server.as(me).call('friend/Follow editFollow', { to_user_id: bear, type: 1 })

  const keys = ['a', 'b'].map(letter => `202601/${letter.repeat(24)}.jpg`) as [string, string]
  for (const key of keys) {
    // The files must exist on disk as well as in the table, because the end of this test checks
    // what was really deleted.
    const path = uploadAt(here, `/store/${key}`)!
    await mkdir(dirname(path), { recursive: true })
    await writeFile(path, 'picture')
    await rememberFile(db, me, key)
  }
  // The first picture belongs to a plan that outlives the account, the second is the avatar that
  // goes with it.
  await db.update(plans).set({ image: `/store/${keys[0]}` }).where(eq(plans.id, collected))
  await db.update(users).set({ avatar: `/store/${keys[1]}` }).where(eq(users.id, me))

  // Shared before the closing, so that the invitation can be tried afterwards, when it must no
  // longer let anyone join.
  const { data: id } = await server.as(me).call('plan/Friend addShareLog', { plan_id: collected, share_group: 'all' })
  expect(await close()).toMatchObject({ code: 1 })
  expect(await server.as(bear).call('plan/Friend addPlan', { id: id! })).toMatchObject({ code: 0 })

  const left = await db.select({ id: plans.id, author: plans.userId }).from(plans).where(inArray(plans.id, [alone, shared, collected, sold, offered, hidden]))
  // The shared plan passes to the bear, who joined before the reader. Collected and paid plans
  // keep their old author id, while alone and hidden are gone.
  expect(new Map(left.map(({ id, author }) => [id, author]))).toEqual(new Map([[shared, bear], [collected, me], [sold, me], [offered, me]]))
  // The entry in the shared plan stays for its members; the one in the collected plan goes.
  expect((await db.select({ plan: diaryPosts.planId }).from(diaryPosts)).map(({ plan }) => plan)).toEqual([shared])
  // The buyer can still open what was paid for, under a neutral name in place of the author's.
  expect(await server.as(reader).call('plan/Plan getData', { plan_id: sold })).toMatchObject({ code: 1, data: { userInfo: { nickname: '已注销用户' } } })
  // Kept for those who paid, but no longer on sale to others.
  expect(await server.as(bear).call('plan/Order addAppOrder', { plan_id: offered })).toMatchObject({ code: 0, msg: '该计划不出售' })

  expect(await db.select({ id: posts.id, likes: posts.likeNumber }).from(posts)).toEqual([{ id: others!.id, likes: 0 }])
  // Of him who left, nothing is told any more.
  expect((await server.as(bear).call('notify/Log getList', {})).data).toMatchObject([{ title: '加入了计划', add_user_id: reader }])
  await removeLeftFiles(db, here)
  const isThere = (key: string) => access(uploadAt(here, `/store/${key}`)!).then(() => true, () => false)
  // Only the avatar's file is removed; the picture still used by the collected plan stays.
  expect([await isThere(keys[0]), await isThere(keys[1])]).toEqual([true, false])
})

it('takes along what a request has stored meanwhile', async () => {
  const { db } = server
  const late = () => addAddress(db, me, { consignee: '小满', phone: mobile, province: '浙江省', city: '杭州市', area: '西湖区', address: '北山街1号' })
  await late()
  // One address is there beforehand, and two more are stored while the closing runs, so they may
  // land on either side of its clean-up.
  await Promise.all([close(), late(), late()])
  await db.insert(posts).values({ userId: me, type: 'image', title: '海边' })
  await leaveAgain(db)
  // Right after the closing a first sweep leaves the new post alone. With a clock 121 seconds
  // ahead, the next one clears both tables.
  expect(await db.$count(posts)).toBe(1)
  await leaveAgain(db, new Date(Date.now() + 121_000))
  expect([await db.$count(addresses), await db.$count(posts)]).toEqual([0, 0])
})

it('a shop that he has handed in no longer shows his own number, and keeps its own', async () => {
  const shop = { cityCode: '350500', type: '餐馆', image: '', note: '', district: '', latitude: 24.9, longitude: 118.6, addedBy: me }
  // The first two are the same number in different spelling, the second with country code, hyphen
  // and space. The third is a landline that belongs to the shop.
  await server.db.insert(stores).values([mobile, '+86 138-0000 0009', '0595-1234567'].map(phone => ({ ...shop, name: phone, address: '西街1号', phone })))
  expect(await close()).toMatchObject({ code: 1 })
  const { data } = await server.call('city/Store getStoreList', { city_code: '350500' })
  expect(data!.map(({ phone }) => phone)).toEqual(['', '', '0595-1234567'])
})

it('an account with something open is closed by nobody', async () => {
  // The key has to be fetched first: once the withdrawal is open, sendSms itself refuses and there
  // would be no key to try.
  const code_key = await askKey()
  await server.db.insert(withdrawals).values({ userId: me, cents: 500, way: 'alipay', account: mobile, holder: '小满' })
  expect(await server.as(me).call('user/Account closeUser', { code_key })).toMatchObject({ code: 0, msg: expect.stringContaining('提现') })
  expect(await usersCommand.run({ db: server.db, settings: here }, 'close', String(me))).toContain('提现')
  // A refused closing must leave the withdrawal as it was, with the holder's name still on it.
  expect(await server.db.select({ holder: withdrawals.holder }).from(withdrawals)).toEqual([{ holder: '小满' }])
})

it('an account can be found and closed from the desk', async () => {
  const desk = { db: server.db, settings: here }
  expect(await usersCommand.run(desk, mobile)).toMatch(new RegExp(`^${me} +小满`))
  // An id that fits no account gives undefined here, unlike the second closing of a real id below,
  // which is answered with a sentence.
  expect(await usersCommand.run(desk, 'close', '99999999999')).toBeUndefined()
  expect(await usersCommand.run(desk, '13800000008')).toContain('Nobody')
  // The desk prints the code at the end of its answer; without one this gives '', which the calls
  // then refuse.
  const codeFor = async (number: string) => /\d{4}$/.exec(await usersCommand.run(desk, 'code', number) ?? '')?.[0] ?? ''
  expect(await server.call('user/Login smsLogin', { mobile, code: await codeFor(mobile) })).toMatchObject({ code: 1, data: { user_id: me } })
  // A code from the desk also works for a number that no account has yet, here to bind it to this
  // user.
  expect(await server.as(me).call('user/Login bindMobile', { mobile: '13800000019', code: await codeFor('13800000019') })).toMatchObject({ code: 1 })
  expect(await usersCommand.run(desk, 'close', String(me))).toContain('closed')
  expect(await usersCommand.run(desk, 'close', String(me))).toContain('no user')
  expect(await server.as(me).call('user/Info getUserIndexInfoSelf', {})).toMatchObject({ code: 401 })
})
