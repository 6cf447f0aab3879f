/*
 * Makes calls on a test server as four kinds of people and compares who gets an answer with who
 * ought to. The accounts and their follows are set up once; after that each round gets a fresh
 * plan with its belongings, open to all or private, and a row of the table turns their ids into
 * the call's fields. A refused call must also leave the database as it was, which a hash of the
 * tables before and after shows. The types demand a row for a call whose fields name such a thing,
 * so a new call without one fails the type check.
 */
import type { FieldsOf } from '@contract/call'
import type { CallName, Calls } from '@contract/calls'
import type { TestServer } from '../testing'
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { sql } from 'drizzle-orm'
import { beforeAll, expect, it } from 'vitest'
import { addComment } from '../data/comments'
import { addCategory } from '../data/plans/billCategories'
import { keepChecklist } from '../data/plans/goals'
import { saveGroup } from '../data/plans/groups'
import { addGroup, addMaterial, shareMaterial } from '../data/plans/materials'
import { addMember } from '../data/plans/members'
import { openOrder } from '../data/plans/orders'
import { createPlan } from '../data/plans/plans'
import { tellPosition } from '../data/plans/positions'
import { bills } from '../data/schema/bill'
import { diaryPosts } from '../data/schema/diary'
import { planEditors } from '../data/schema/plan'
import { posts } from '../data/schema/post'
import { follows } from '../data/schema/user'
import { freshServer } from '../testing'

/** From the least to the most. The stranger follows the author. */
const people = ['nobody', 'stranger', 'member', 'author'] as const
/**
 * The lists below are typed with this, so a misspelt person in a row doesn't compile.
 */
type Who = typeof people[number]

/**
 * Spreading makes a plain array of the readonly tuple, which could not be assigned to Who[] as it
 * is.
 */
const everybody = [...people]
const users: Who[] = ['stranger', 'member', 'author']
const members: Who[] = ['member', 'author']
const author: Who[] = ['author']

/**
 * The field names of a call, with those inside its model put beside the outer ones: { model: { id,
 * name } } gives 'model', 'id' and 'name'. Fields that accept any string as a key give never,
 * since they would otherwise seem to contain every name.
 */
type Keys<Fields> = string extends keyof Fields ? never : Fields extends { model: infer Model } ? keyof Fields | keyof Model : keyof Fields

/** The fields by which a call names something that belongs to somebody; within `plan/…`, a plain id does so too, and a comment's. */
type NameOf<Call> = 'plan_id' | 'square_id' | 'store_id' | 'order_id' | (Call extends `plan/${string}` ? 'id' : never) | (Call extends `plan/${'Discuss' | 'Like'} ${string}` ? 'pid' : never)

/**
 * Maps each call to its own name, or to never when its fields share nothing with NameOf, and then
 * reads out the union, in which never vanishes. 'plan/Plan editPlan' stays in because its model
 * has an id and the call begins with plan/; 'square/Collect edit' stays in by its square_id.
 */
type Guarded = { [Name in CallName]: Keys<FieldsOf<Calls[Name]>> & NameOf<Name> extends never ? never : Name }[CallName]

/**
 * The ids that one round of the test can name. All but invite, which is a string, are numbers;
 * shared is a material lent to the plan, while material is one of the author's own.
 */
interface Things { plan_id: number, square_id: number, group_id: number, diary_id: number, comment_id: number, order_id: number, checklist: number, materials: number, material: number, shared: number, category: number, invite: string }

/**
 * One row of the table. Whoever isn't listed must be refused, so an empty list means that even the
 * author gets nothing, as with 'plan/Pass addPlan' on a private plan. Give closed where membership
 * doesn't decide: 'plan/View removeLog' stays open to all users when the plan is private.
 */
interface Right<Name extends CallName> {
  /** Who may do it with a plan that everybody can read. */
  open: Who[]
  /** Who may do it with a private plan: members among the others, when this isn't given. */
  closed?: Who[]
  /**
   * A function, because the ids don't exist until newThings has run for the round.
   */
  fields: (things: Things) => FieldsOf<Calls[Name]>
}

/**
 * Set in beforeAll, so it can be used inside tests and helpers but not while the module loads.
 */
let server: TestServer
/**
 * Filled in beforeAll. The rows that use ids read it inside their fields function, at the time of
 * the call; read while the table is built, it would still give 0. The friend is no asker, only
 * somebody whom others can add to a plan.
 */
const ids = { nobody: 0, stranger: 0, member: 0, author: 0, friend: 0 }

/** Every call that names a plan, post, store or order says here who may make it. */
const rights: { [Name in Guarded]: Right<Name> } = {
  'ai/Suggest getData': { open: everybody, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/Plan getData': { open: everybody, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/Recommend getInfo': { open: everybody, fields: ({ plan_id }) => ({ id: plan_id, type: 'plan' }) },
  'plan/Plan editPlan': { open: members, fields: ({ plan_id }) => ({ model: { id: plan_id, name: '改了' } }) },
  'plan/Plan editImage': { open: members, fields: ({ plan_id }) => ({ plan_id, image: '/pictures/place/1.svg' }) },
  'plan/Plan copyPlan': { open: users, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/Plan removePlan': { open: author, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/Plan editTop': { open: author, fields: ({ plan_id }) => ({ id: plan_id, mode: 1 }) },
  'plan/Plan setPlanFinish': { open: author, fields: ({ plan_id }) => ({ plan_id, mode: 1 }) },
  'plan/Like edit': { open: users, fields: ({ plan_id }) => ({ plan_id, type: 1 }) },
  'plan/Collect edit': { open: users, fields: ({ plan_id }) => ({ plan_id, type: 1 }) },
  'plan/Ing edit': { open: users, fields: ({ plan_id }) => ({ plan_id, type: 1 }) },
  'plan/View addView': { open: everybody, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/View removeLog': { open: users, closed: users, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/Pass addPlan': { open: users, closed: [], fields: ({ plan_id }) => ({ plan_id, pass: '246810' }) },
  'plan/Edit editData': { open: members, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/Edit getNowEdit': { open: everybody, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/Edit userCanEdit': { open: members, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/Cache getInventory': { open: users, closed: users, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/Cache editInventory': { open: users, fields: ({ plan_id }) => ({ plan_id, change: { temp_id: '1', index: 0, name: '伞', isOk: true } }) },
  'plan/Comment getList': { open: everybody, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/Comment getCommentCount': { open: everybody, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/Comment getPlayInfo': { open: everybody, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/Comment deleteData': { open: author, fields: ({ diary_id }) => ({ id: diary_id }) },
  'plan/Discuss getPlanComment': { open: everybody, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/Discuss getCommentAll': { open: users, fields: ({ comment_id }) => ({ pid: comment_id }) },
  'plan/Discuss addData': { open: users, fields: ({ plan_id }) => ({ model: { plan_id, pid: plan_id, group: 'plan', content: '好', images: [], link_user: [] } }) },
  'plan/Discuss deleteData': { open: author, fields: ({ comment_id }) => ({ id: comment_id }) },
  'plan/Like like': { open: users, fields: ({ comment_id }) => ({ pid: comment_id, group: 'comment', type: 1 }) },
  'plan/Gps editUserGps': { open: members, fields: ({ plan_id }) => ({ plan_id, latitude: 30.25, longitude: 120.15 }) },
  'plan/Gps getUserGpsList': { open: members, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/bill/Info getInfo': { open: members, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/bill/Info getGroupList': { open: members, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/bill/Log getLogList': { open: members, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/bill/Temp removeTemp': { open: author, fields: ({ category }) => ({ id: category }) },
  'plan/bill/Config setBudgetPrice': { open: members, fields: ({ plan_id }) => ({ plan_id, price: 500 }) },
  'plan/Order addAppOrder': { open: [], fields: ({ plan_id }) => ({ plan_id }) },
  'plan/Order isPaid': { open: ['stranger'], closed: ['stranger'], fields: ({ order_id }) => ({ order_id, receipt: `local-${order_id}` }) },
  'plan/Friend userIsInPlan': { open: members, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/Friend getPlanUserList': { open: users, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/Friend addFriend': { open: members, fields: ({ plan_id }) => ({ plan_id, add_user_id: ids.friend }) },
  'plan/Friend removeUser': { open: author, fields: ({ plan_id }) => ({ plan_id, add_user_id: ids.member }) },
  'plan/Friend addShareLog': { open: members, fields: ({ plan_id }) => ({ plan_id, share_group: 'all' }) },
  'plan/Friend getShareInfo': { open: everybody, closed: everybody, fields: ({ invite }) => ({ id: invite }) },
  'plan/Friend addPlan': { open: users, closed: users, fields: ({ invite }) => ({ id: invite }) },
  'Plan/plan outPlan': { open: ['member'], fields: ({ plan_id }) => ({ plan_id }) },
  'plan/Goal removeData': { open: author, fields: ({ checklist }) => ({ id: checklist }) },
  'plan/material/Group getInfo': { open: author, fields: ({ materials }) => ({ id: materials }) },
  'plan/material/Group editName': { open: author, fields: ({ materials }) => ({ id: materials, name: '我的' }) },
  'plan/material/Group removeData': { open: author, fields: ({ materials }) => ({ id: materials }) },
  'plan/material/Oneself editData': { open: author, fields: ({ material }) => ({ id: material, group_id: 0, components_json: { value: {} } as never }) },
  'plan/material/Oneself removeData': { open: author, fields: ({ material }) => ({ id: material }) },
  'plan/material/Cache getList': { open: members, fields: ({ plan_id }) => ({ plan_id }) },
  'plan/material/Cache addData': { open: members, fields: ({ plan_id }) => ({ plan_id, components_type: 'text', components_json: { value: {} } as never }) },
  'plan/material/Cache editData': { open: members, fields: ({ plan_id, shared }) => ({ plan_id, id: shared, components_json: { value: {} } as never }) },
  'plan/material/Cache removeData': { open: members, fields: ({ plan_id, shared }) => ({ plan_id, id: shared }) },
  'plan/Group editData': { open: author, fields: ({ group_id }) => ({ model: { id: group_id, name: '我的' } }) },
  'plan/Group removeData': { open: author, fields: ({ group_id }) => ({ id: group_id }) },
  'plan/Group editPlanGroup': { open: author, fields: ({ plan_id, group_id }) => ({ plan_id, group_id }) },
  'Pay/WxPay miniPayOrder': { open: [], fields: () => ({ order_id: 1 }) },
  'square/Collect edit': { open: users, closed: users, fields: ({ square_id }) => ({ square_id, type: 1 }) },
}

/**
 * Nobody is a visitor without an account, which the test server takes as undefined.
 */
const as = (who: Who) => server.as(who === 'nobody' ? undefined : who)

beforeAll(async () => {
  server = await freshServer()
  // Each account's id is taken from its own profile. This has to come before the follows, which
  // are stored by these ids.
  for (const who of ['stranger', 'member', 'author', 'friend'] as const)
    ids[who] = (await server.as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id
  // The stranger follows the author one way only. The friend and each of the three users follow
  // one another, which makes six more rows, so that 'plan/Friend addFriend' has the same person to
  // add whoever asks.
  await server.db.insert(follows).values([
    { userId: ids.stranger, toUserId: ids.author },
    ...[ids.stranger, ids.member, ids.author].flatMap(id => [{ userId: id, toUserId: ids.friend }, { userId: ids.friend, toUserId: id }]),
  ])
})

/** A plan of the author's with everything that belongs to it. */
async function newThings(show_status: 'all' | 'self'): Promise<Things> {
  // Called anew for every person and both kinds of plan, since an allowed call such as 'plan/Plan
  // removePlan' may destroy what the next person would need.
  const { db } = server
  const [day] = newDays(1)
  day!.componentList = [newItem({ ...blankValue('location'), name: '断桥', data: { city: '杭州市' } })]
  // The pass is the one that the row of 'plan/Pass addPlan' sends; change both together.
  const plan_id = await createPlan(db, ids.author, { name: '湖边', pass: '246810', show_status, plan_json: { list: [day!], map: {} } })
  // Makes the member one of this plan. The stranger is never added, which is the whole difference
  // between the two.
  await addMember(db, plan_id, ids.member)
  const [diary] = await db.insert(diaryPosts).values({ planId: plan_id, userId: ids.author, title: '雾' }).returning()
  await db.insert(bills).values({ planId: plan_id, userId: ids.author, payerId: ids.author, icon: 'cup', category: '美食', price: 30, paidAt: new Date() })
  await tellPosition(db, plan_id, ids.author, { latitude: 30.26, longitude: 120.15 })
  // The second comment answers the first through parentId. The row of 'plan/Discuss getCommentAll'
  // asks by the first one's id, and an empty list would count as a refusal there.
  const comment_id = await addComment(db, ids.author, plan_id, { content: '雾散了', images: [], mentions: [] })
  await addComment(db, ids.author, plan_id, { content: '又来了', images: [], mentions: [], parentId: comment_id })
  // The order is the stranger's, though the plan is the author's. That is why 'plan/Order isPaid'
  // lists the stranger alone, for private plans too.
  const order = await openOrder(db, ids.stranger, { id: plan_id, userId: ids.author, name: '湖边', image: '', copyPrice: '9.9' })
  const [post] = await db.insert(posts).values({ userId: ids.author, type: 'image', title: '湖' }).returning()
  // The values are awaited one after another while the object is built. The category's name
  // carries the plan's id, because the same author gets another category in every round. The
  // invite is made by a call as the author and needs the plan to be there already.
  return {
    plan_id,
    square_id: post!.id,
    diary_id: diary!.id,
    comment_id: comment_id!,
    order_id: order!.id,
    group_id: (await saveGroup(db, ids.author, { id: -1, name: '江南' }))!,
    checklist: await keepChecklist(db, ids.author, '清单', []),
    materials: await addGroup(db, ids.author, '素材'),
    material: (await addMaterial(db, ids.author, null, 'text', { value: {} }))!,
    shared: await shareMaterial(db, ids.author, plan_id, 'text', { value: {} }),
    category: (await addCategory(db, ids.author, { icon: 'vuesax-linear-pet', name: `猫${plan_id}` }))!,
    invite: (await as('author').call('plan/Friend addShareLog', { plan_id, share_group: 'all' })).data!,
  }
}

/** Everything that is stored, in a few letters. */
async function fingerprint() {
  // Each public table is turned into XML with its rows sorted by their text, so the order in which
  // they are read doesn't matter, and hashed; the hashes are joined and hashed again. A row added,
  // removed or changed anywhere gives another print. The tables tokens and attempts are left out,
  // so a refused call may write to those.
  const { rows } = await server.db.execute(sql`
    select md5(string_agg(md5(query_to_xml(format('select * from %I t order by t::text', tablename), true, true, '')::text), '')) as print
    from pg_tables where schemaname = 'public' and tablename not in ('tokens', 'attempts')`) as unknown as { rows: { print: string }[] }
  return rows[0]!.print
}

/**
 * Answers that count as a refusal even with code 1. They are compared as JSON, so an empty list
 * matches whatever its identity, and missing data matches undefined. An object such as { count: 0
 * } matches none of them and counts as an answer.
 */
const nothing = [false, null, 0, [], undefined]

// One test for each row, with eight rounds in it: four people, each with an open and a private
// plan. Without closed, the open list is cut down to members: everybody becomes member and author,
// while author stays as it is.
it.each(Object.entries(rights) as [CallName, Right<CallName>][])('%s', async (name, { open, closed = open.filter(who => members.includes(who)), fields }) => {
  for (const [show_status, allowed] of [['all', open], ['self', closed]] as const) {
    for (const who of people) {
      const things = await newThings(show_status)
      // The editor takes one member at a time: whoever asks has it, or the author.
      const editor = { userId: ids[members.includes(who) ? who : 'author'] }
      await server.db.insert(planEditors).values({ planId: things.plan_id, ...editor }).onConflictDoUpdate({ target: planEditors.planId, set: editor })
      // Taken after the things and the editor are stored, or they would show up as changes made by
      // the call. For somebody who is allowed it stays empty, which skips the comparison below, as
      // his call may write.
      const before = allowed.includes(who) ? '' : await fingerprint()
      const { code, data } = await as(who).call(name, fields(things))
      // Both are needed: a call can refuse with another code, or succeed with nothing to show. An
      // allowed call must therefore find something in what newThings made, or its row fails.
      const isOpen = code === 1 && !nothing.some(empty => JSON.stringify(empty) === JSON.stringify(data))
      // The message names the person and the kind of plan, since the test's title gives only the
      // call.
      expect(isOpen, `${who}, plan for ${show_status}`).toBe(allowed.includes(who))
      if (before)
        expect(await fingerprint(), `what ${who} left behind, plan for ${show_status}`).toBe(before)
    }
  }
})

it('tells nobody another user\'s number', async () => {
  // Written straight into the table, so that there is a number that could leak.
  await server.db.execute(sql`update users set mobile = '13800138000' where id = ${ids.author}`)
  // The profile and the search are two ways to the same user. Each whole reply is searched as
  // text, so the number is found under any field and at any depth.
  for (const reply of [await server.as('stranger').call('user/Info getUserIndexInfo', { get_id: ids.author }), await server.as('stranger').call('user/Common searchUser', { search: 'author' })])
    expect(JSON.stringify(reply)).not.toContain('13800138000')
})
