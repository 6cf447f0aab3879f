/*
 * Asks the reading calls of the contract, as one person after another, and searches the replies
 * for texts that were planted beforehand. beforeAll builds one world in which Lin's plan has been
 * read, answered, copied and paid for, with its own telltale words for each kind of secret. The
 * requests are derived from the schemas in calls, so a call added there is asked without a change
 * here. The tests share that server and run in order: each sets how the plan is shown, and the
 * last one closes Lin's account, so it has to stay last.
 */
import type { FieldsOf } from '@contract/call'
import type { CallName, Calls } from '@contract/calls'
import type { z } from 'zod'
import type { TestServer } from '../../testing'
import { id } from '@contract/call'
import { calls } from '@contract/calls'
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { blankPost } from '@contract/records/post'
import { onlyReads } from '@contract/waiting'
import { eq } from 'drizzle-orm'
import { beforeAll, expect, it } from 'vitest'
import { writeMessage } from '../../data/chat/write'
import { closeAccount } from '../../data/people/closing'
import { stores } from '../../data/schema/city'
import { planMarks, planPicks } from '../../data/schema/plan'
import { users } from '../../data/schema/user'
import { freshServer } from '../../testing'

// What Lin keeps to herself is the first of its kind, each time: whatever a call names by an id is hers. The second plan is another's, in which hers stands.

interface Parts { type: string, shape?: z.ZodRawShape, innerType?: unknown, element?: unknown, in?: unknown, options?: unknown[], values?: unknown[], entries?: object }

/** Values that a field takes, each choice once. */
function valuesOf(field: unknown, name = ''): unknown[] {
  // An id is known by its schema or by a name such as id, pid or to_user_id, and gets 1, Lin's
  // first row of that kind. A plan_id gets 2 as well, for the other person's plan that holds hers.
  // This comes before the schema is taken apart, or an id would be filled like a plain number or
  // text.
  if (field === id || /^p?id$|_id$/.test(name))
    return name === 'plan_id' ? [1, 2] : [1]
  const { type, shape, innerType, element, in: input, options, values, entries } = (field as { def: Parts }).def
  if (shape) {
    const parts = Object.entries(shape).map(([key, part]) => [key, valuesOf(part, key)] as const)
    // The longest part sets how many objects there are, and shorter ones start again from their
    // beginning: plan_id with 1 and 2 beside a choice of three gives plan_id 1, 2, 1. So each
    // choice occurs, but not each combination. An empty shape still gives one empty object.
    return Array.from({ length: Math.max(1, ...parts.map(([, values]) => values.length)) }, (_, i) => Object.fromEntries(parts.map(([key, values]) => [key, values[i % values.length]])))
  }
  // Each branch of a union is tried, with the field's name handed on so that an id inside it is
  // still recognised.
  if (options)
    return options.flatMap(option => valuesOf(option, name))
  // A list gets a single element, the first value its element schema yields.
  if (element)
    return [valuesOf(element, name).slice(0, 1)]
  // Literals and enums give their own values, and wrappers and pipes are opened under the same
  // name. What is left gets 1 for a number, true for a boolean and an empty string for everything
  // else.
  return values ?? (entries ? Object.values(entries) : innerType ?? input ? valuesOf(innerType ?? input, name) : [{ number: 1, boolean: true }[type] ?? ''])
}

/** A call with all fields that it takes, and with those alone that it needs. */
function waysToAsk({ fields }: { fields: z.ZodObject }): object[] {
  // A field is needed if its schema refuses undefined.
  const needed = Object.entries(fields.shape).filter(([, field]) => !(field as z.ZodType).safeParse(undefined).success).map(([name]) => name)
  return valuesOf(fields).flatMap((all) => {
    // A made-up value that the field's own schema refuses is left out, for example an empty string
    // where some text is demanded.
    const fitting = Object.entries(all as object).filter(([name, value]) => (fields.shape[name] as z.ZodType).safeParse(value).success)
    // Each object is sent twice, full and bare, since a call may answer differently when a filter
    // is missing. Three objects make six requests.
    return [fitting, fitting.filter(([name]) => needed.includes(name))].map(some => Object.fromEntries(some))
  })
}

let server: TestServer

/** By which calls somebody learns of something. */
async function learns(who: string | undefined, secret: RegExp) {
  const found = new Set<string>()
  for (const name of (Object.keys(calls) as CallName[]).filter(onlyReads)) {
    for (const fields of waysToAsk(calls[name])) {
      // The whole reply is searched as text, so a secret counts under whatever field it stands. A
      // pattern with the g flag would not do here, because test would then carry on from its last
      // match.
      if (secret.test(JSON.stringify(await server.as(who).call(name, fields as FieldsOf<Calls[typeof name]>))))
        found.add(name)
    }
  }
  return [...found]
}

/**
 * Filled by beforeAll, so it can be read inside the tests but not while the module loads.
 */
const ids: Record<string, number> = {}
const mobile = '13800138000'
/** All of them have come across the plan while it was open. */
const readers = ['follower', 'removed', 'blocked', 'buyer'] as const
const nowhere = { province_name: '', city_name: '', area_name: '', address: '', address_name: '', latitude: '' as const, longitude: '' as const }

async function done<Data>(reply: Promise<{ code: number, msg?: string, data?: Data }>): Promise<Data> {
  const { code, msg, data } = await reply
  // Every step of the preparation has to succeed, and msg is shown if it does not; otherwise a
  // secret that was never stored would pass as one well kept.
  expect(code, msg).toBe(1)
  return data!
}

beforeAll(async () => {
  server = await freshServer()
  // Lin comes first, so that hers is user 1, the id that valuesOf puts into requests.
  for (const who of ['lin', 'member', ...readers, 'other'])
    ids[who] = (await done(server.as(who).call('user/Info getUserIndexInfoSelf', {}))).id
  const lin = server.as('lin')
  const talk = '只给同伴'
  // The avatar's file name is what the faces pattern looks for, and Lin's nickname is what the
  // last test looks for.
  await done(server.as('member').call('user/Info changeUserInfo', { mode: 'avatar', value: '/store/同行.jpg' }))
  await done(lin.call('user/Info changeUserInfo', { mode: 'nickname', value: '真名' }))

  // The trip, and what its travellers say there.
  const [day] = newDays(1)
  // The place carries two telltales: its name is found by days, and its picture is the file that
  // later becomes the cover.
  day!.componentList = [newItem({ ...blankValue('location'), name: '密林小屋', img: '/store/密林.jpg', data: { city: '杭州市' } })]
  // The plan starts open to all, so that the readers below can come across it. Its name belongs to
  // what head finds, its note to what days finds.
  const plan_id = await done(lin.call('plan/Plan editPlan', { model: { id: -1, name: '密林之旅', note: '密语', plan_type: '9', show_status: 'all', plan_json: { list: [day!], map: {} } } }))
  for (const friend of ['member', 'removed']) {
    await done(lin.call('friend/Follow editFollow', { to_user_id: ids[friend]!, type: 1 }))
    await done(server.as(friend).call('friend/Follow editFollow', { to_user_id: ids.lin!, type: 1 }))
    await done(lin.call('plan/Friend addFriend', { plan_id, add_user_id: ids[friend]! }))
  }
  // The same words fill the title, content, picture, purchase and group, so whichever of them a
  // reply hands on is noticed.
  await done(lin.call('plan/Comment addData', { model: { id: -1, plan_id, title: talk, content: talk, images: ['/store/只给同伴.jpg'], to_bill: true, buy_price: 9, buy_name: talk, group_icon: 'a', group_name: talk, user_ing_time: 1_700_000_000, ...nowhere } }))
  await done(lin.call('plan/material/Cache addData', { plan_id, components_type: 'text', components_json: { value: { ...blankValue('text'), value: talk } } }))
  await done(server.as('member').call('plan/Plan editImage', { plan_id, image: '/store/密林.jpg' }))

  // Everybody has come across it while it was open, and was answered.
  const card = (await done(lin.call('plan/plan searchPlan', { search: String(plan_id) })))[0]!
  // The card is what a search shows of the plan. It is taken while the plan is open and later put
  // into another person's things.
  for (const who of readers) {
    const as = server.as(who)
    await done(as.call('plan/Like edit', { plan_id, type: 1 }))
    await done(as.call('plan/Collect edit', { plan_id, type: 1 }))
    await done(as.call('plan/Ing edit', { plan_id, type: 1 }))
    await done(as.call('plan/View addView', { plan_id }))
    // Each reader's remark is answered by Lin with the travellers' words, so pid has to be the id
    // of that remark. Notices and answers then carry something to find.
    const pid = await done(as.call('plan/Discuss addData', { model: { plan_id, pid: plan_id, group: 'plan', content: '好', images: [], link_user: [] } }))
    await done(lin.call('plan/Discuss addData', { model: { plan_id, pid, group: 'comment', content: talk, images: [], link_user: [] } }))
    await done(lin.call('chat/Msg addMsgToUser', { to_user_id: ids[who]!, msg_type: 'msg', msg_json: { type: 'plan', value: { id: plan_id } } }))
  }
  await writeMessage(server.db, ids.lin!, { planId: plan_id }, { type: 'text', value: talk })
  const around = newDays(1).map(day => ({ ...day, componentList: [newItem({ type: 'plan', value: card })] }))
  // This becomes plan 2, the other plan_id that valuesOf sends. It stores the card as it was while
  // Lin's plan was open, so handing on the stored copy unchanged would still tell the plan's name.
  await done(server.as('other').call('plan/Plan editPlan', { model: { id: -1, name: '别处', show_status: 'all', plan_json: { list: around, map: {} } } }))
  const [kept] = around[0]!.componentList
  await done(server.as('other').call('plan/material/Oneself addData', { group_id: 0, components_type: 'plan', components_json: kept! }))
  await done(server.as('other').call('plan/material/Cache addData', { plan_id: 2, components_type: 'plan', components_json: kept! }))
  // One telltale word marks what Lin writes apart from the plan: this post that links to it, a
  // comment on a place and a suggestion.
  await done(lin.call('square/Publish addData', { model: { ...blankPost('image'), title: '晨雾', images: ['/pictures/place/1.svg'], link_plan_ids: [plan_id] } }))
  const { id: location_id } = await done(lin.call('map.Location locationToId', { name: '断桥', province_name: '浙江省', city_name: '杭州市', latitude: 30.26, longitude: 120.15, image: '' }))
  await done(lin.call('map.location.comment.Info addComment', { model: { location_id, score: 5, tag_list: [], content: '晨雾', images: [] } }))
  await done(lin.call('feedback/Log addData', { model: { group: '其他', content: '晨雾', images: [], wechat: '', phone: mobile, qq: '' } }))
  // The same number stands in her account, her suggestion and a shop she added, so one pattern
  // covers all three.
  await server.db.update(users).set({ mobile }).where(eq(users.id, ids.lin!))
  await server.db.insert(stores).values({ id: 1, name: '阿山面线糊', type: '餐馆', cityCode: '330100', image: '', note: '', district: '', address: '', latitude: 30, longitude: 120, phone: mobile, addedBy: ids.lin })
  await server.db.insert(planPicks).values({ planId: plan_id, note: '密林' })

  await server.db.insert(planMarks).values({ kind: 'paid', planId: plan_id, userId: ids.buyer! })
  // Removing and blocking come last, since both people had to like, collect and discuss the plan
  // before, and done would stop at a refused call.
  await done(lin.call('plan/Friend removeUser', { plan_id, add_user_id: ids.removed! }))
  await done(lin.call('friend/Black addData', { to_user_id: ids.blocked! }))
})

/** What the plan says from outside, a photo of it that is its cover, what it holds, what its travellers say of it, and who they are. */
const [head, photo, days, words, faces] = [/密林/, /密林\.jpg/, /密语|小屋/, /只给同伴/, /同行/]
/**
 * Each test calls this first and so does not depend on how the one before left plan 1.
 */
const show = (show_status: 'all' | 'pass' | 'self') => done(server.as('lin').call('plan/Plan editPlan', { model: { id: 1, show_status, pass: '246810' } }))

it('a private plan tells nothing of itself but to its members, and the days to whoever has paid', async () => {
  await show('self')
  // The sources are joined into one pattern, so a single round of calls looks for all three. The
  // cover needs no place in it, because its file name contains the word that head finds.
  for (const who of [undefined, 'follower', 'removed', 'blocked', 'other'])
    expect(await learns(who, new RegExp([head, days, words].map(({ source }) => source).join('|'))), who).toEqual([])
  // The buyer may read the days, so he is asked about the travellers' words and faces alone. A
  // search for users shows an avatar without any plan, which is why that one call is expected.
  expect(await learns('buyer', words)).toEqual([])
  expect((await learns('buyer', faces))).toEqual(['user/Common searchUser'])
  // The calls are asked for what is there.
  expect(await learns('member', words)).toEqual(expect.arrayContaining(['chat/Log getPlanLog', 'plan/bill/Log getLogList', 'plan/Comment getList', 'plan/Discuss getCommentAll', 'plan/material/Cache getList']))
})

it('a locked plan shows its name alone', async () => {
  await show('pass')
  for (const who of [undefined, 'follower', 'removed']) {
    // The name may be seen here, so head is left out and the cover is looked for by its file name,
    // which the plan's name does not match.
    expect(await learns(who, new RegExp(`${photo.source}|${days.source}|${words.source}`)), who).toEqual([])
    expect(await learns(who, faces), who).toEqual(['user/Common searchUser'])
  }
})

it('whom its author has blocked learns nothing of an open plan either', async () => {
  await show('all')
  expect(await learns('blocked', new RegExp([head, days, words].map(({ source }) => source).join('|')))).toEqual([])
  // The same plan is found by a reader without a name, so the empty list above comes from the
  // block and not from a pattern that matches nothing. Further calls may tell it too.
  expect(await learns(undefined, head)).toEqual(expect.arrayContaining(['plan/Plan getData', 'plan/Common getPlanHot', 'plan/Recommend getList', 'square/Publish getInfo']))
  expect(await learns('follower', words)).toContain('notify/Log getList')

  // Nor of what else she writes, but for a suggestion whose address he has: he may have answered it.
  const [told, kept] = [await learns(undefined, /晨雾/), await learns('blocked', /晨雾/)]
  // More than five calls tell it to a reader without a name, which gives the single call left to
  // the blocked one its weight.
  expect([told.length > 5, kept]).toEqual([true, ['feedback/Log getData']])
})

it('nobody finds the name or number of somebody who has closed his account', async () => {
  await show('all')
  // Before the account is closed the name turns up in more than twenty calls, so the empty lists
  // at the end mean that it has gone.
  expect((await learns('member', /真名/)).length).toBeGreaterThan(20)
  // Shops are there to be called.
  expect(await learns('member', new RegExp(mobile))).toEqual(['store/Common getStoreInfo'])
  expect(await closeAccount(server.db, ids.lin!)).toBeUndefined()
  // Her plan goes on, and is opened again.
  await done(server.as('member').call('plan/Plan editPlan', { model: { id: 1, show_status: 'all' } }))
  // The shop that Lin added had her number as its phone, and it too has to be without it now.
  for (const who of ['member', 'buyer', 'other'])
    expect(await learns(who, new RegExp(`真名|${mobile}`)), who).toEqual([])
})
