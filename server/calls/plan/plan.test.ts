/*
 * Checks plans as a whole through the calls a page would make: who may read them, how they are
 * saved, covers, lists, copies and members. One server and four people serve all tests, with a
 * fifth voice, nobody, for whoever isn't signed in. Nearly everything starts with newPlan, which
 * makes a plan for the author unless told otherwise, and goes through ask, which is typed by the
 * name of the call. Follows, blocks and plans stay in the database from test to test, so blocks
 * are lifted again and searches use names or numbers of their own.
 */
import type { FieldsOf, ReplyOf } from '@contract/call'
import type { Calls } from '@contract/calls'
import type { ItemValue, ItemValues, PlanContent, PlanItemType, SubItem } from '@contract/records/plan'
import type { TestServer } from '../../testing'
import { blankValue, getRandomFourteen, newDays, newItem } from '@contract/records/plan'
import { eq } from 'drizzle-orm'
import { beforeAll, describe, expect, it } from 'vitest'
import { tellOfDebts } from '../../data/plans/news'
import { copyPlan, readPlan } from '../../data/plans/plans'
import { plans } from '../../data/schema/plan'
import { follows, users } from '../../data/schema/user'
import { readShared } from '../../data/shared'
import { storePrefix } from '../../services/bucket'
import { settings } from '../../settings'
import { freshServer } from '../../testing'

type Who = 'author' | 'member' | 'follower' | 'stranger' | 'nobody'

let server: TestServer
/**
 * The name of the call fixes the type of its fields and of its reply, so a wrong field fails in
 * the type check already. It is set in beforeAll, and the helpers below work only from then on.
 */
let ask: <Name extends keyof Calls>(who: Who, name: Name, fields: FieldsOf<Calls[Name]>) => Promise<ReplyOf<Calls[Name]>>
const ids = { author: 0, member: 0, follower: 0, stranger: 0 }

/**
 * Builds one day with a place for each name, all of them in 杭州市. The city lists and the filters by
 * city rely on that.
 */
function content(...names: string[]): PlanContent {
  const [day] = newDays(1)
  day!.componentList = names.map(name => newItem({ ...blankValue('location'), name, data: { city: '杭州市' } }))
  return { list: [day!], map: {} }
}

/**
 * Fields that a test gives replace the defaults. The code is checked here, so a plan that can't be
 * made fails at once and not in some later step.
 */
async function newPlan(fields: Partial<FieldsOf<Calls['plan/Plan editPlan']>['model']> = {}, who: Who = 'author'): Promise<number> {
  const reply = await ask(who, 'plan/Plan editPlan', { model: { id: -1, name: '湖边三天', plan_json: content('断桥'), ...fields } })
  expect(reply.code).toBe(1)
  return reply.data!
}

/**
 * Whatever isn't code 1 becomes undefined, so a locked plan and a missing one look the same here.
 * Tests that care about the difference ask for the reply itself.
 */
async function read(who: Who, plan_id: number) {
  const reply = await ask(who, 'plan/Plan getData', { plan_id })
  return reply.code === 1 ? reply.data : undefined
}

beforeAll(async () => {
  server = await freshServer()
  ask = (who, name, fields) => server.as(who === 'nobody' ? undefined : who).call(name, fields)
  const people = ['author', 'member', 'follower', 'stranger'].map(nickname => ({ nickname }))
  // The ids are assigned by nickname, so they don't depend on the order in which the rows come
  // back.
  for (const { id, nickname } of await server.db.insert(users).values(people).returning())
    ids[nickname as keyof typeof ids] = id
  // Author and member follow each other and count as friends, as addFriend requires. The
  // follower's interest is one-sided: enough to read plans for followers, not to be added.
  await server.db.insert(follows).values([
    { userId: ids.follower, toUserId: ids.author },
    { userId: ids.member, toUserId: ids.author },
    { userId: ids.author, toUserId: ids.member },
  ])
})

describe('who may read', () => {
  const everybody: Who[] = ['author', 'member', 'follower', 'stranger', 'nobody']

  it.each<['all' | 'self' | 'follow' | 'pass', Who[]]>([
    ['all', everybody],
    ['self', ['author', 'member']],
    ['follow', ['author', 'member', 'follower']],
    ['pass', ['author', 'member']],
  ])('a plan for %s: %o', async (show_status, readers) => {
    // The password is set whatever the plan's status is, so that it can be seen to stay hidden
    // from readers in each case.
    const plan_id = await newPlan({ show_status, pass: '246810', plan_json: content('断桥') })
    await ask('author', 'plan/Friend addFriend', { plan_id, add_user_id: ids.member })
    for (const who of everybody) {
      const reply = await ask(who, 'plan/Plan getData', { plan_id })
      if (readers.includes(who)) {
        expect(reply, who).toMatchObject({ code: 1, data: { id: plan_id, plan_json: { list: [{ componentList: [{ value: { name: '断桥' } }] }] } } })
        // Members see the password because they plan along; other readers get the plan with that
        // field blanked.
        expect(reply.code === 1 && reply.data?.pass, who).toBe(who === 'author' || who === 'member' ? '246810' : '')
      }
      else {
        // A locked plan still answers with a few fields, from which a page can show what it is.
        // The exact list of keys is compared, so a field added to that reply by accident fails the
        // test.
        expect(reply.code, who).toBe(3)
        expect(Object.keys(reply.data!).sort()).toEqual(['image', 'name', 'show_status', 'userInfo'])
        // Even the title is held back when the plan is private; with the other locks it may be
        // shown.
        expect(JSON.stringify(reply.data).includes('湖边三天'), who).toBe(show_status !== 'self')
      }
    }
  })

  it('a password opens a plan to its reader until it changes', async () => {
    const plan_id = await newPlan({ show_status: 'pass', pass: '246810' })
    expect(await ask('stranger', 'plan/Pass addPlan', { plan_id, pass: '111111' })).toMatchObject({ code: 0, msg: '密码错误' })
    expect(await read('stranger', plan_id)).toBeUndefined()
    expect(await ask('stranger', 'plan/Pass addPlan', { plan_id, pass: '246810' })).toMatchObject({ code: 1 })
    expect(await read('stranger', plan_id)).toMatchObject({ pass: '' })
    // The right password opens the plan to the one who entered it, not to everybody.
    expect(await read('follower', plan_id)).toBeUndefined()
    await ask('author', 'plan/Plan editPlan', { model: { id: plan_id, pass: '135791' } })
    // A new password shuts out those who came in by the old one; they have to enter it again.
    expect(await read('stranger', plan_id)).toBeUndefined()
  })

  it('a password opens nothing to whom the author has blocked since', async () => {
    const plan_id = await newPlan({ show_status: 'pass', pass: '246810' })
    const open = () => ask('stranger', 'plan/Pass addPlan', { plan_id, pass: '246810' })
    expect(await open()).toMatchObject({ code: 1 })
    await ask('author', 'friend/Black addData', { to_user_id: ids.stranger })
    // The block outweighs the password entered before, and entering it again doesn't help either.
    expect(await read('stranger', plan_id)).toBeUndefined()
    expect(await open()).toMatchObject({ code: 0 })
    await ask('author', 'friend/Black removeData', { to_user_id: ids.stranger })
    // Lifting the block is enough. The password entered earlier still counts, as it hasn't
    // changed.
    expect(await read('stranger', plan_id)).toBeDefined()
  })

  it('a password can\'t be found by trying', async () => {
    const plan_id = await newPlan({ show_status: 'pass', pass: '000011' })
    // The tries run from 000000 to 000009 and all miss 000011. The eleventh is right and is
    // refused all the same, because the tries are used up.
    for (let n = 0; n < 10; n++)
      await ask('stranger', 'plan/Pass addPlan', { plan_id, pass: String(n).padStart(6, '0') })
    expect((await ask('stranger', 'plan/Pass addPlan', { plan_id, pass: '000011' })).code).toBe(0)
  })

  it('what stands in another\'s plan is closed there, too, also after that was saved, until it is opened again', async () => {
    const plan_id = await newPlan({ name: '外婆家', note: '滨江路8号', show_status: 'all' })
    const { data: [card] = [] } = await ask('stranger', 'plan/plan searchPlan', { search: String(plan_id) })
    const around = content('断桥', '孤山')
    // The card goes between the two places, which is why the pattern further down expects the
    // inner plan's text after 断桥 and before 孤山.
    around.list[0]!.componentList.splice(1, 0, newItem({ type: 'plan', value: card! }))
    const outer = await newPlan({ show_status: 'all', plan_json: around }, 'stranger')
    // The inner plan gets a new name after the outer one was saved. The outer one must show the
    // new name, so the card is filled in when it is read.
    await ask('author', 'plan/Plan editPlan', { model: { id: plan_id, name: '奶奶家' } })
    const seen = async (who: Who) => JSON.stringify((await read(who, outer))!.plan_json)
    expect(await seen('follower')).toMatch(/断桥.*奶奶家.*滨江路8号.*孤山/)
    expect(await seen('stranger')).not.toContain('外婆家')
    await ask('author', 'plan/Plan editPlan', { model: { id: plan_id, show_status: 'pass', pass: '123456' } })
    // Behind a password the note with the address is gone from the other plan as well.
    expect(await seen('stranger')).not.toContain('滨江')
    await ask('author', 'plan/Plan editPlan', { model: { id: plan_id, show_status: 'self' } })
    for (const who of ['follower', 'stranger'] as const)
      expect(await seen(who)).not.toMatch(/奶奶|外婆|滨江|author/)
    // The author of the inner plan sees it there still, since reading rights are checked for each
    // reader and not for the outer plan's owner.
    expect(await seen('author')).toContain('奶奶家')
    const { data: copy } = await ask('follower', 'plan/Plan copyPlan', { plan_id: outer })
    // A copy made by somebody who may not read the inner plan doesn't carry its text along either.
    expect(JSON.stringify((await read('follower', copy!))!.plan_json)).not.toMatch(/奶奶|外婆|滨江|author/)
    const { version, plan_json } = (await read('stranger', outer))!
    // The owner saves the days as he was shown them, without the closed plan's text. That must not
    // wipe the card, and the check after the reopening shows that it finds its plan again.
    expect(await ask('stranger', 'plan/Plan editPlan', { model: { id: outer, version, plan_json } })).toMatchObject({ code: 1 })
    await ask('author', 'plan/Plan editPlan', { model: { id: plan_id, show_status: 'all' } })
    expect(await seen('stranger')).toContain('奶奶家')
  })

  it('a poster tells no more than a locked plan does', async () => {
    const note = '桥下的秘密'
    const poster = async (show_status: 'all' | 'pass' | 'self') => {
      // The cover is the address of a poster itself, which must not keep the poster from being
      // drawn.
      const id = await newPlan({ note, show_status, pass: '123456', image: '/share/poster/plan/1.svg' })
      return server.app.inject(`/share/poster/plan/${id}.svg`)
    }
    expect((await poster('all')).body).toContain(note)
    const locked = (await poster('pass')).body
    expect(locked).toContain('湖边三天')
    expect(locked).not.toContain(note)
    // For a private plan there is no poster at all, so not even its title gets out.
    expect((await poster('self')).statusCode).toBe(404)
  })

  it('goes on with the one who joined first when its author deletes it, and with nobody else', async () => {
    const plan_id = await newPlan({ show_status: 'all' })
    await ask('author', 'plan/Friend addFriend', { plan_id, add_user_id: ids.member })
    // The member pays 60, to be split between the two, so the author owes 30 when the plan passes
    // to the member.
    await ask('member', 'plan/bill/Log editData', { model: { id: -1, plan_id, group_icon: 'a', group_name: '美食', price: 60, pay_time: 1_790_000_000, need_aa: 1 } })
    await ask('author', 'plan/Ing edit', { plan_id, type: 1 })
    expect(await ask('author', 'plan/Plan removePlan', { plan_id })).toMatchObject({ code: 1 })
    expect(await ask('author', 'plan/Ing getCount', {})).toMatchObject({ data: 0 })
    expect(await ask('member', 'plan/Plan getData', { plan_id })).toMatchObject({ code: 1, data: { user_id: ids.member, user_in_plan: true } })
    // The former author is still listed with his 30: handing the plan on doesn't cancel what is
    // owed.
    expect(await ask('member', 'plan/bill/Ainfo getAboutMyList', { plan_id })).toMatchObject({ data: [{ user_id: ids.author, aaInfo: { needGetMoney: 30 } }] })
    // The plan was open to all before, yet the one who gave it up gets the reply for a locked
    // plan.
    expect(await ask('author', 'plan/Plan getData', { plan_id })).toMatchObject({ code: 3 })
    expect(await ask('author', 'plan/Plan removePlan', { plan_id })).toMatchObject({ code: 0 })
    // The member is alone now, so this time nobody takes the plan over and it is really deleted.
    expect(await ask('member', 'plan/Plan removePlan', { plan_id })).toMatchObject({ code: 1 })
    expect(await ask('member', 'plan/Plan getData', { plan_id })).toMatchObject({ code: 0, msg: '计划已被删除' })
  })

  it('a plan that goes while it is copied leaves no copy', async () => {
    const plan_id = await newPlan()
    // The plan is read before it is removed, as a slow request would have done. copyPlan must
    // notice by itself that the plan has gone and not trust what it was given.
    const stored = (await readPlan(server.db, ids.author, plan_id))!
    await ask('author', 'plan/Plan removePlan', { plan_id })
    expect(await copyPlan(server.db, ids.stranger, stored, '')).toBeUndefined()
  })

  it('a removed plan is told from one that never was, also to a member who still edits it', async () => {
    const plan_id = await newPlan()
    // The member was never added to this plan, so he is refused for want of rights while it
    // exists, and told of the deletion afterwards.
    expect(await ask('member', 'plan/Plan editPlan', { model: { id: plan_id, note: '晚了' } })).toMatchObject({ msg: '您没有权限修改该计划' })
    await ask('author', 'plan/Plan removePlan', { plan_id })
    expect(await ask('member', 'plan/Plan editPlan', { model: { id: plan_id, note: '晚了' } })).toMatchObject({ code: 0, msg: '计划已被删除' })
    expect(await ask('nobody', 'plan/Plan getData', { plan_id })).toMatchObject({ code: 0 })
    // For a number that was never used the reply succeeds with null, unlike the one for a deleted
    // plan.
    expect(await ask('nobody', 'plan/Plan getData', { plan_id: 999_999 })).toMatchObject({ code: 1, msg: '内容不存在', data: null })
    // Eleven digits are more than a 32-bit integer can hold; the call must answer with a refusal
    // and not break down.
    expect(await ask('nobody', 'plan/Plan getData', { plan_id: '99999999999' })).toMatchObject({ code: 0 })
  })
})

describe('saving', () => {
  it('keeps an item of every kind as it was edited', async () => {
    const place = { name: '断桥', province: '浙江省', city: '杭州市', district: '西湖区', address: '北山街', latitude: 30.26, longitude: 120.15 }
    await newPlan({ name: '苏州两天' })
    const { data: [card] = [] } = await ask('author', 'plan/Plan getMyList', { search: '苏州两天' })
    // The mapped type demands an entry for each kind of item, so a new kind doesn't pass the type
    // check until it is covered here.
    const edited: { [Type in PlanItemType]: Partial<ItemValues[Type]> } = {
      location: { name: '断桥', note: '早点去', data: place, latitude: 30.26, longitude: 120.15, startTime: 32_400, price: '12.5', images: ['/a.jpg'], upType: 'user' },
      traffic: { start: '断桥', startData: place, end: '苏堤', list: [{ name: '步行', icon: '', code: 'walking', data: '步行', time: '20分', timeSecond: 1200, timePosition: [0, 0, 20], startTime: '', endTime: '', price: 2, distance: 1500, distanceStr: '1.5公里' }] },
      delicacy: { title: '晚饭', showMode: 'text', list: [{ name: '片儿川', img: '/b.jpg', upType: 'web', price: 18, note: '', address: place }] },
      partition: { title: '下午', noteAlign: 'center', lineColor: 'rgba(1,2,3,1)' },
      inventory: { title: '要带的', list: [{ name: '伞', isOk: false }] },
      type: { title: '二选一', style: true, list: [{ ...newItem({ ...blankValue('location'), name: '茶馆' }) }] },
      bigImg: { list: ['/c.jpg'] },
      smallImg: { list: ['/d.jpg', '/e.jpg'] },
      text: { value: '第一行\n第二行 😀', align: 'right' },
      video: { list: ['/f.mp4'] },
      plan: { value: card },
      weather: { province: '浙江省', city: '杭州市', name: '杭州' },
      simulatedExpenses: { title: '花费', list: [{ name: '船票', price: '55' }] },
    }
    const plan_json = content()
    const items = Object.entries(edited).map(([type, change]) => newItem({ ...blankValue(type as PlanItemType), ...change } as ItemValue))
    // The first place gets the other items attached to it as sub-items, each with a temp_id of its
    // own, so nested values are checked along with the top ones. The kind type is left out, as it
    // holds a list of items itself.
    items[0]!.link = items.slice(1).filter(({ type }) => type !== 'type').map(({ type, value }) => ({ type, value, temp_id: getRandomFourteen() }) as SubItem)
    plan_json.list[0]!.componentList = items
    const id = await newPlan({ plan_json })
    // The days must come back exactly equal. A field that saving drops, renames or turns from a
    // number into text shows up here.
    expect((await read('author', id))?.plan_json).toEqual(plan_json)
  })

  it('keeps what a save does not send', async () => {
    const id = await newPlan({ note: '慢慢走', copy_group: 'pay', copy_price: '9.9', start_time: 1_800_000_000, plan_type: '9' })
    // Three saves at the same moment, each with another part of the plan. If one wrote back the
    // whole row as it had read it, it would undo the others.
    await Promise.all([
      ask('author', 'plan/Plan editPlan', { model: { id, show_status: 'self' } }),
      ask('author', 'plan/Plan editPlan', { model: { id, plan_json: content('苏堤', '白堤') } }),
      ask('author', 'plan/Plan editImage', { plan_id: id, image: '/pictures/scene/2.svg' }),
    ])
    // The counts follow from the days just saved: one day with 苏堤 and 白堤 gives day 1 and 2 places.
    // The fields of the first save are all unchanged.
    expect(await read('author', id)).toMatchObject({
      ...{ name: '湖边三天', note: '慢慢走', copy_group: 'pay', copy_price: '9.9', start_time: 1_800_000_000, plan_type: '9' },
      ...{ show_status: 'self', image: '/pictures/scene/2.svg', day: 1, plan_count: 2, map_count: 2 },
      plan_json: { list: [{ componentList: [{ value: { name: '苏堤' } }, { value: { name: '白堤' } }] }], map: {} },
    })
    await ask('author', 'plan/Plan editPlan', { model: { id, start_time: '' } })
    expect(await read('author', id)).toMatchObject({ start_time: '', start_time_text: '' })
  })

  it('leaves out check-ins and ticks that a reader\'s page wrote into its copy', async () => {
    const plan_json = content('断桥')
    // The second entry is ticked in the plan itself, so the test can tell ticks that belong to the
    // plan from those a reader has set.
    const list = (isOk: boolean) => [{ name: '伞', isOk }, { name: '票', isOk: true }]
    const checklist = newItem({ ...blankValue('inventory'), list: list(false) })
    plan_json.list[0]!.componentList.push(checklist)
    const id = await newPlan({ plan_json })
    // This tick belongs to the user and is kept apart from the plan's days.
    await ask('author', 'plan/Cache editInventory', { plan_id: id, change: { temp_id: checklist.temp_id, index: 0, name: '伞', isOk: true } })

    const page = structuredClone(plan_json)
    // Imitates a page that sends back what it displays: a check-in mark on the place, and the
    // user's own tick merged into the list.
    Object.assign(page.list[0]!.componentList[0]!.value, { is_comment: true })
    Object.assign(page.list[0]!.componentList[1]!.value, { list: list(true) })
    await ask('author', 'plan/Plan editPlan', { model: { id, show_status: 'self', plan_json: page } })
    // Neither has got into the plan: 伞 is unticked again, and 票 is still ticked because the plan
    // had it so.
    expect((await read('author', id))?.plan_json).toEqual(plan_json)
  })

  it('never wipes what another member has saved meanwhile', async () => {
    const id = await newPlan()
    await ask('author', 'plan/Friend addFriend', { plan_id: id, add_user_id: ids.member })
    // Each writer sends a key of his own, by which the server can tell a repeated save from
    // somebody else's.
    const save = (who: Who, version: number, name: string) =>
      ask(who, 'plan/Plan editPlan', { model: { id, version, plan_json: content(name) }, key: `${who}-edits` })
    const { version } = (await read('member', id))!
    expect((await save('author', version, '苏堤')).code).toBe(1)
    // Both started from the same version, and the author was faster. The member gets code 6 and
    // the plan's number, and his days are not stored.
    expect(await save('member', version, '白堤')).toMatchObject({ code: 6, data: id })
    expect(await read('member', id)).toMatchObject({ version: version + 1, plan_json: { list: [{ componentList: [{ value: { name: '苏堤' } }] }] } })
    // Whoever saved last goes on from there, also when the answer to it was lost.
    expect((await save('author', version, '孤山')).code).toBe(1)
    // The author has saved twice, so the plan stands at version + 2. The member names that version
    // and is let through.
    expect((await save('member', version + 2, '白堤')).code).toBe(1)
    // The author's old version was good as long as the last save was his own; now the member's
    // lies between, and it is refused.
    expect((await save('author', version, '孤山')).code).toBe(6)
  })

  it('makes one plan of a new one that is sent twice', async () => {
    const same = content('一')
    const send = (who: Who, name: string, plan_json = same) => ask(who, 'plan/Plan editPlan', { model: { id: -1, name, plan_json }, key: 'sent-twice' })
    const [first, again, other] = [await send('author', '一'), await send('author', '一'), await send('member', '三')]
    // The second sending has the same key and the same days, so it gets the number of the first
    // plan and no new one is made.
    expect(again).toMatchObject({ code: 1, data: first.data })
    // The same key from another person means another plan: keys count per user.
    expect(other.data).not.toBe(first.data)
    // Other days never take the place of what stands there, whoever has saved it.
    expect(await send('author', '二', content('二'))).toMatchObject({ code: 6, data: first.data })
    expect(await read('author', first.data!)).toMatchObject({ name: '一', plan_json: { list: [{ componentList: [{ value: { name: '一' } }] }] } })
  })

  it('lets several members into the editor, and tells each of the others', async () => {
    const plan_id = await newPlan()
    await ask('author', 'plan/Friend addFriend', { plan_id, add_user_id: ids.member })
    await ask('member', 'plan/Edit editData', { plan_id })
    await ask('author', 'plan/Edit editData', { plan_id })
    // Each asks who else is editing and is told of the other, never of himself, though both are in
    // the editor.
    expect(await ask('author', 'plan/Edit getNowEdit', { plan_id })).toMatchObject({ data: { id: ids.member } })
    expect(await ask('member', 'plan/Edit getNowEdit', { plan_id })).toMatchObject({ data: { id: ids.author } })
    expect((await ask('member', 'plan/Edit userCanEdit', { plan_id })).code).toBe(1)
    // Who comes second may edit too: saves tell whose days they were made from.
    expect((await ask('author', 'plan/Edit userCanEdit', { plan_id })).code).toBe(1)
  })
})

describe('ticks', () => {
  const tick = (index: number, isOk = true, temp_id = '12345678901234') => ({ temp_id, index, name: `第${index}项`, isOk })

  it('set at the same moment are all kept, each for its own user', async () => {
    const plan_id = await newPlan()
    const send = (who: Who, change: ReturnType<typeof tick>) => ask(who, 'plan/Cache editInventory', { plan_id, change })
    await Promise.all([send('stranger', tick(0)), send('stranger', tick(1)), send('stranger', tick(2)), send('author', tick(5))])
    // One entry is unticked while another is ticked a second time. Of 0, 1 and 2 there must remain
    // 0 and 2, each once.
    await Promise.all([send('stranger', tick(1, false)), send('stranger', tick(0))])
    const reply = await ask('stranger', 'plan/Cache getInventory', { plan_id })
    // The author's tick on entry 5 is missing here, as it should be: ticks are kept for each user.
    expect(reply.data?.data_json['12345678901234']?.map(({ index }) => index).sort()).toEqual([0, 2])
    // Written carelessly into a plain object, this name would change the prototype and vanish from
    // the keys. It has to be stored like any other.
    await send('stranger', tick(0, true, '__proto__'))
    expect(Object.keys((await ask('stranger', 'plan/Cache getInventory', { plan_id })).data!.data_json)).toContain('__proto__')
    // A whole data_json, unlike a single change, replaces all that was there, so the earlier ticks
    // are gone afterwards.
    await ask('stranger', 'plan/Cache editInventory', { plan_id, data_json: { a: [{ index: 3, name: '伞' }] } })
    expect((await ask('stranger', 'plan/Cache getInventory', { plan_id })).data).toEqual({ data_json: { a: [{ index: 3, name: '伞' }] } })
  })
})

it('a plan without a cover takes the picture of its first place, until somebody chooses one', async () => {
  const days = (img: string) => {
    const { list, map } = content('断桥')
    // The first place has no picture and the second has one, so the cover has to come from the
    // first place that brings a picture.
    list[0]!.componentList.push(newItem({ ...blankValue('location'), name: '西湖', img }))
    return { list, map }
  }
  const coverOf = async (id: number) => (await read('author', id))?.image
  expect(await coverOf(await newPlan({ image: '', plan_json: days('/pictures/place/7.svg') }))).toBe('/pictures/place/7.svg')

  const id = await newPlan()
  // Without any picture in the days, one of the drawn scenes is used.
  expect(await coverOf(id)).toMatch(/^\/pictures\/scene\//)
  const save = (model: object) => ask('author', 'plan/Plan editPlan', { model: { id, ...model } })
  await save({ image: '', plan_json: days('/pictures/place/8.svg') })
  expect(await coverOf(id)).toBe('/pictures/place/8.svg')
  await save({ image: '/pictures/place/9.svg' })
  await save({ image: '', plan_json: days('/pictures/place/8.svg') })
  // The last save is the same one that set a cover from the days before. It doesn't any more, as a
  // picture has been chosen in between.
  expect(await coverOf(id)).toBe('/pictures/place/9.svg')
})

it('a photo from the days of a locked plan is its cover for readers alone, one that was chosen for everybody', async () => {
  // Both addresses begin like those of uploaded files, which need more care than the pictures that
  // come with the site.
  const [photo, chosen] = ['place', 'cover'].map(name => `${storePrefix(settings)}${name}.jpg`)
  const days = content('断桥', '西湖')
  // The photo sits on a place attached to the second item, so the search for a cover has to go
  // down into the links as well.
  days.list[0]!.componentList[1]!.link = [newItem({ ...blankValue('location'), name: '茶馆', img: photo! })]
  const plan_id = await newPlan({ image: '', show_status: 'follow', plan_json: days })
  // Collects the cover from three sides: the card in a search, the plan's own page, and the data
  // for sharing. The last is read for nobody only; for the others the page's picture stands in its
  // place.
  async function seen(who: Who) {
    const { data: [card] = [] } = await ask(who, 'plan/plan searchPlan', { search: String(plan_id) })
    const { data } = await ask(who, 'plan/Plan getData', { plan_id })
    const shared = who === 'nobody' ? (await readShared(server.db, 'plan', plan_id))?.picture : data?.image
    return [card?.image, data?.image, shared]
  }
  const instead = `/pictures/scene/${plan_id}.svg`
  // Those who may read the plan see the photo from its days. The others get a drawn scene with the
  // plan's number, the same one on all three ways.
  for (const [who, cover] of [['author', photo], ['follower', photo], ['stranger', instead], ['nobody', instead]] as const)
    expect(await seen(who), who).toEqual([cover, cover, cover])
  // Whoever has left hears of his money.
  await tellOfDebts(server.db, plan_id, ids.stranger)
  expect((await ask('stranger', 'notify/Log getList', {})).data).toMatchObject([{ image: instead }])
  // Nobody has chosen it: taken out there, it is no cover either.
  const takeOut = () => ask('author', 'plan/Plan editPlan', { model: { id: plan_id, plan_json: content('断桥') } })
  await takeOut()
  expect((await read('author', plan_id))?.image).toMatch(/^\/pictures\/scene\//)
  for (const cover of [chosen!, '/pictures/place/7.svg']) {
    await ask('author', 'plan/Plan editImage', { plan_id, image: cover })
    // The site's picture is put into the days too. In the second round it is both chosen and part
    // of a place, and must still count as chosen when the place is taken out.
    days.list[0]!.componentList[0]!.value = { ...blankValue('location'), images: ['/pictures/place/7.svg'] }
    await ask('author', 'plan/Plan editPlan', { model: { id: plan_id, plan_json: days } })
    expect(await seen('nobody')).toEqual([cover, cover, cover])
    await takeOut()
    // The chosen cover survives the removal of the days' pictures, and outsiders see it although
    // the plan is locked.
    expect(await seen('nobody')).toEqual([cover, cover, cover])
  }
  // Of a private plan, who has left sees none that was chosen since.
  await ask('author', 'plan/Plan editPlan', { model: { id: plan_id, show_status: 'self' } })
  await tellOfDebts(server.db, plan_id, ids.stranger)
  // A chosen cover is shown to outsiders of a locked plan, but not once the plan is private: the
  // notice about the debts falls back to the drawn scene.
  expect((await ask('stranger', 'notify/Log getList', {})).data).toMatchObject([{ image: instead }])
})

it('has no cover from elsewhere, and is saved all the same', async () => {
  const elsewhere = 'https://elsewhere.example/1.jpg'
  const days = content('断桥')
  // The foreign picture comes first and the site's own second, so the test shows that the first is
  // passed over and not that it was merely absent.
  days.list[0]!.componentList.push(...[elsewhere, '/pictures/place/8.svg'].map(img => newItem({ ...blankValue('location'), name: '西湖', img })))
  const coverOf = async (id: number) => (await read('author', id))?.image
  expect(await coverOf(await newPlan({ image: elsewhere, plan_json: days }))).toBe('/pictures/place/8.svg')

  const id = await newPlan()
  // The address is written past the calls, directly into the table, to have a plan that already
  // holds a foreign cover.
  await server.db.update(plans).set({ image: elsewhere }).where(eq(plans.id, id))
  expect(await ask('author', 'plan/Plan editImage', { plan_id: id, image: elsewhere })).toMatchObject({ code: 0 })
  // Here the foreign address is ignored and the rest is saved, whereas editImage, which has
  // nothing else to save, refuses.
  expect(await ask('author', 'plan/Plan editPlan', { model: { id, image: elsewhere, name: '湖边' } })).toMatchObject({ code: 1 })
  // Even the foreign address that stands in the table isn't shown; the reader gets a drawn scene.
  expect(await coverOf(id)).toMatch(/^\/pictures\/scene\//)
})

describe('lists', () => {
  it.each([['all', '1', ['author', 'stranger', 'nobody']], ['self', '5', ['author']]] as const)('a number finds its plan: for %s, of type %s', async (show_status, plan_type, finders) => {
    const plan_id = await newPlan({ show_status, plan_type })
    for (const who of ['author', 'stranger', 'nobody'] as const) {
      // People paste the whole message in which a number was sent to them, so the number has to be
      // found inside the text as well as alone.
      for (const search of [String(plan_id), `微信搜索：“Lumatra”，在计划处输入领取码：${plan_id}`, `领取码 ${plan_id}`]) {
        const { data } = await ask(who, 'plan/plan searchPlan', { search })
        expect(data!.some(({ id }) => id === plan_id), who).toBe((finders as readonly string[]).includes(who))
      }
    }
  })

  it('show the same counters and flags as the plan, after any number of taps', async () => {
    const plan_id = await newPlan({ name: '点赞这一份' })
    // On twice, off, on again: the result must count as one tap, both when a tap is repeated and
    // when it is taken back.
    for (const type of [1, 1, 0, 1] as const) {
      await ask('stranger', 'plan/Like edit', { plan_id, type })
      await ask('stranger', 'plan/Collect edit', { plan_id, type })
    }
    await ask('follower', 'plan/Like edit', { plan_id, type: 1 })
    await ask('stranger', 'plan/Ing edit', { plan_id, type: 1 })

    // The two likes are the stranger's and the follower's. The stranger's three taps for on have
    // added only one.
    expect(await read('stranger', plan_id)).toMatchObject({ like_number: 2, is_like: true, collect_number: 1, is_collect: true, is_ing: true })
    // Cards give the flags as 1 and 0, where the plan itself has true and false.
    const card = { id: plan_id, like_number: 2, is_like: 1, collect_number: 1, is_collect: 1, is_ing: 1, city_list: ['杭州'], joinUserInfoListCount: 1 }
    const lists = [
      (await ask('stranger', 'plan/plan searchPlan', { search: '点赞这一份' })).data,
      (await ask('stranger', 'plan/Like getList', {})).data?.map(row => row.data),
      (await ask('stranger', 'plan/Collect getList', { search: '点赞' })).data?.map(row => row.data),
      (await ask('stranger', 'plan/Ing getList', {})).data?.map(row => row.data),
    ]
    for (const list of lists)
      expect(list).toEqual([expect.objectContaining(card)])
    // For somebody not signed in the counters are the same, while the flags are all 0.
    expect((await ask('nobody', 'plan/plan searchPlan', { search: String(plan_id) })).data).toMatchObject([{ ...card, is_like: 0, is_collect: 0, is_ing: 0 }])
    expect((await ask('nobody', 'plan/Like getList', {})).data).toEqual([])
  })

  it('plans for one\'s own use are found by searching alone', async () => {
    const [shared, own] = [await newPlan({ name: '共赏分享', plan_type: '9' }), await newPlan({ name: '共赏自用' })]
    const ids = async (fields: object) => (await ask('stranger', 'plan/Common getPlanHot', { is_recommend: 0, ...fields })).data!.map(({ id }) => id)
    // A search shows both, the newer first, although only one of them was made with plan_type 9.
    expect(await ids({ search: '共赏' })).toEqual([own, shared])
    for (const feed of [{}, { search: '' }, { address_key: '杭州市' }]) {
      expect(await ids(feed)).toContain(shared)
      // Browsing, by city too, leaves out the plan for its author's own use.
      expect(await ids(feed)).not.toContain(own)
    }
  })

  it('narrow by city, days, lock and price, and leave out drafts and private plans', async () => {
    const title = '筛选'
    // The common title keeps plans of other tests out of the results. Its two characters are cut
    // off again by slice(2), so that only the distinguishing name is compared.
    const plan = (name: string, fields: object) => newPlan({ name: title + name, ...fields })
    await plan('草稿', { plan_type: '1' })
    await plan('私密', { show_status: 'self' })
    // Twelve days without a single place: found by the number of days, but not by a city.
    await plan('长', { plan_json: { list: newDays(12), map: {} } })
    await plan('锁', { show_status: 'pass', pass: '123456', note: '钥匙在门口' })
    await plan('贵', { copy_group: 'pay', copy_price: '8' })
    const names = async (fields: object) => (await ask('stranger', 'plan/Common getPlanHot', { search: title, is_recommend: 0, ...fields })).data?.map(row => row.name.slice(2))
    // Neither the draft nor the private plan appears; the other three come with the latest first.
    expect(await names({})).toEqual(['贵', '锁', '长'])
    expect(await names({ address_key: '杭州市' })).toEqual(['贵', '锁'])
    expect(await names({ day: [10, 999], address_key: '' })).toEqual(['长'])
    expect(await names({ show_status: 'pass' })).toEqual(['锁'])
    const noteFor = async (who: Who) => (await ask(who, 'plan/Common getPlanHot', { search: `${title}锁` })).data?.[0]?.note
    // The locked plan is listed by name, but its note is blank for those who haven't opened it.
    // Its author sees it.
    expect([await noteFor('stranger'), await noteFor('author')]).toEqual(['', '钥匙在门口'])
    expect(await names({ copy_group: 'pay', copy_price: [1, 10] })).toEqual(['贵'])
    expect(await names({ page: 2 })).toEqual([])
  })
})

describe('copies', () => {
  it('belong to whoever copied, and point to the original', async () => {
    const original = await newPlan({ name: '原作', plan_type: '9' })
    const copy = (await ask('stranger', 'plan/Plan copyPlan', { plan_id: original, name: '我的' })).data!
    const again = (await ask('follower', 'plan/Plan copyPlan', { plan_id: copy })).data!
    // This is the copy of a copy, and it points to the first plan and its author, not to the one
    // in between. Both copies count for the original, which makes 2.
    expect(await read('follower', again)).toMatchObject({ name: '我的', user_id: ids.follower, get_group: 'copy', writer_plan_id: original, writer_user_id: ids.author, copy_all_number: 2, plan_count: 1 })
    expect((await read('nobody', original))?.copy_all_number).toBe(2)
  })

  it('of what is not free answer why', async () => {
    const code = async (who: Who, plan_id: number) => (await ask(who, 'plan/Plan copyPlan', { plan_id })).code
    const forFollowers = await newPlan({ copy_group: 'follow' })
    // Code 4 tells that one has to follow the author first. The follower does and gets his copy.
    expect([await code('stranger', forFollowers), await code('follower', forFollowers)]).toEqual([4, 1])
    expect(await code('stranger', await newPlan({ copy_group: 'pay', copy_price: '5' }))).toBe(5)
    expect(await code('stranger', await newPlan({ copy_group: 'self' }))).toBe(3)
    // A copy that its owner opened to all is no way around the original's terms.
    const copy = (await ask('follower', 'plan/Plan copyPlan', { plan_id: forFollowers })).data!
    await ask('follower', 'plan/Plan editPlan', { model: { id: copy, show_status: 'all', copy_group: 'all' } })
    // The copy is opened to all by its owner, but the follower-only rule of the original still
    // holds for others. The owner himself may copy his own.
    expect([await code('stranger', copy), await code('follower', copy)]).toEqual([4, 1])
    // A plan that can't even be read answers 0, so its terms for copying aren't given away.
    expect(await code('stranger', await newPlan({ show_status: 'self' }))).toBe(0)
  })
})

describe('members', () => {
  it('join by an invitation, and leave', async () => {
    const plan_id = await newPlan({ show_status: 'self' })
    const id = (await ask('author', 'plan/Friend addShareLog', { plan_id, share_group: 'pass', pass: '42' })).data!
    // An invitation can be looked at without signing in, even for a private plan, as the one
    // invited may not have an account yet.
    expect((await ask('nobody', 'plan/Friend getShareInfo', { id })).data).toMatchObject({ plan_id, share_group: 'pass' })
    expect((await ask('stranger', 'plan/Friend addPlan', { id, pass: '41' })).code).toBe(0)
    expect((await ask('stranger', 'plan/Friend addPlan', { id, pass: '42' })).data).toBe(plan_id)
    for (let i = 0; i < 10; i++)
      await ask('follower', 'plan/Friend addPlan', { id, pass: String(i) })
    // Ten wrong passwords have used up the follower's tries, so the right one is refused. The
    // stranger, with one wrong try, got in.
    expect((await ask('follower', 'plan/Friend addPlan', { id, pass: '42' })).code).toBe(0)
    expect((await ask('stranger', 'plan/Friend getPlanUserList', { plan_id })).data?.map(row => row.user_id)).toEqual([ids.stranger, ids.author])
    expect((await ask('stranger', 'plan/Plan getMyInPlan', {})).data?.map(row => row.id)).toContain(plan_id)
    expect((await ask('stranger', 'Plan/plan outPlan', { plan_id })).code).toBe(1)
    // The author can't walk away from his own plan; he would have to delete it or leave it to a
    // member that way.
    expect((await ask('author', 'Plan/plan outPlan', { plan_id })).code).toBe(0)
    expect(await ask('stranger', 'plan/Friend userIsInPlan', { plan_id })).toMatchObject({ data: false })
  })

  it('who were sent away or blocked don\'t come back by old invitations or by friends', async () => {
    const plan_id = await newPlan({ show_status: 'self' })
    const invite = async () => (await ask('author', 'plan/Friend addShareLog', { plan_id, share_group: 'all' })).data!
    const join = async (id: string) => (await ask('stranger', 'plan/Friend addPlan', { id })).code
    const old = await invite()
    expect(await join(old)).toBe(1)
    await ask('author', 'plan/Friend removeUser', { plan_id, add_user_id: ids.stranger })
    expect(await join(old)).toBe(0)
    // Being sent away spoils the invitations made before it, not the person: a new invitation lets
    // the stranger in again.
    expect(await join(await invite())).toBe(1)

    await ask('author', 'plan/Friend removeUser', { plan_id, add_user_id: ids.stranger })
    // Stranger and member become friends, so the refusal below can't come from a lack of
    // friendship; only the author's block is left as its cause.
    await server.db.insert(follows).values([{ userId: ids.stranger, toUserId: ids.member }, { userId: ids.member, toUserId: ids.stranger }])
    await ask('author', 'plan/Friend addFriend', { plan_id, add_user_id: ids.member })
    await ask('author', 'friend/Black addData', { to_user_id: ids.stranger })
    expect(await join(await invite())).toBe(0)
    expect((await ask('member', 'plan/Friend addFriend', { plan_id, add_user_id: ids.stranger })).code).toBe(0)
    // The people are shared by all tests, so the block is taken back.
    await ask('author', 'friend/Black removeData', { to_user_id: ids.stranger })
  })

  it('file their own plans in collections', async () => {
    const plan_id = await newPlan()
    const group_id = (await ask('author', 'plan/Group editData', { model: { id: -1, name: '江南' } })).data!
    // The number of somebody else's collection is treated like one that doesn't exist.
    expect((await ask('stranger', 'plan/Group editData', { model: { id: group_id, name: '抢' } })).code).toBe(0)
    await ask('author', 'plan/Group editPlanGroup', { plan_id, group_id })
    const filed = async () => (await ask('author', 'plan/Plan getMyList', { group_id })).data?.map(row => row.id)
    expect(await filed()).toEqual([plan_id])
    await ask('author', 'plan/Group removeData', { id: group_id })
    expect(await filed()).toEqual([])
    // Removing a collection only empties it; the plan that was filed there is still readable.
    expect(await read('author', plan_id)).toBeTruthy()
  })
})
