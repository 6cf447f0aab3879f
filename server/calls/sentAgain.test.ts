/*
 * Sends calls again, late or out of order, and checks that the database ends as its user last
 * meant it. Tables pair a call that sends with one that reads back, and `it.each` runs the pairs
 * under fixed keys, with or without a turn that says which try is newer. The first groups check
 * whose words survive, the later ones that a repeat makes or removes nothing more. One server
 * serves the whole run, so rows from one test are still there in the next, and the order of the
 * tests and the choice of user matter.
 */
import type { PlanDetail } from '@contract/records/plan'
import type { TestServer } from '../testing'
import { blankTravelRecord } from '@contract/records/journey'
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { beforeAll, expect, it, vi } from 'vitest'
import { freshServer } from '../testing'

let server: TestServer
/** Where lin was, whose plan he copies, and to whom he writes. */
let [placeId, planId, mei, yansPlan, yansWords, yansMedal] = [0, 0, 0, 0, 0, 0]

// The tables further down are built while the module loads, before this hook has run. They may
// therefore use `placeId`, `planId` and the other ids only inside their functions, where the
// values are read at the time of the call. Read outside, they would still be 0.
beforeAll(async () => {
  server = await freshServer()
  placeId = (await server.as('mei').call('map.Location locationToId', { name: '茶馆', province_name: '浙江省', city_name: '杭州市', latitude: 30.3, longitude: 120.2, image: '' })).data!.id
  // Open to all for reading and copying, because lin, who isn't its author, comments on this plan
  // and copies it.
  planId = (await server.as('mei').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', show_status: 'all', copy_group: 'all', plan_json: { list: newDays(1), map: {} } } })).data!
  mei = (await server.as('mei').call('user/Info getUserIndexInfoSelf', {})).data!.id
  // Yan's plan, introduction and medal are stored without a key. A later test changes these rows
  // by their ids, so they must exist before it starts.
  yansPlan = (await server.as('yan').call('plan/Plan editPlan', { model: { id: -1, name: '山里' } })).data!
  yansWords = (await server.as('yan').call('map.location.Amend editData', { model: { location_id: placeId, content: '茶', id: '' } })).data!
  yansMedal = (await server.as('yan').call('medal/Suggest editData', { model: { id: '', name: '等雾人', note: '茶', kyes: '雾', images: [] } })).data!
})

/**
 * The same key goes to many different calls. `sentOnce` looks a key up per user and call name, so
 * a car order and a mood under this key don't meet. Entries that use the same call do meet, and
 * need keys of their own if they mean different rows.
 */
const key = 'one-and-the-same'
const place = { start_latitude: 24.5, start_longitude: 118.1, end_latitude: 40, end_longitude: 116.6, start_time: 1_800_000_000, end_time: 1_800_009_000 }
const nowhere = { province_name: '', city_name: '', area_name: '', address: '', address_name: '', latitude: '' as const, longitude: '' as const }

/**
 * The note is the mark by which the reader picks these shops out of the city's list, so the name
 * is free to carry the word that is sent.
 */
const store = { id: '' as const, group_id: 1, image: '/store/shop.jpg', note: '三更开门', more_images: '' as const, rich_text_json: '' as const, realname: '王山', phone: '', province_name: '福建省', city_name: '泉州市', area_name: '', address: '西街1号', latitude: 24.9, longitude: 118.58, openhours: '', openweeks: [], specialty_ids: [] }

/**
 * `sentAs` builds such an object with nothing but `call`, which fits as long as this type requires
 * no other member.
 */
type Lin = ReturnType<TestServer['as']>

/** What is sent, and what stands there then. */
const forms: Record<string, [send: (lin: Lin, word: string) => Promise<{ code: number }>, read: (lin: Lin) => Promise<(string | undefined)[] | undefined>]> = {
  journey: [
    (lin, seat) => lin.call('journey/Traffic editData', { model: { ...blankTravelRecord(), ...place, seat }, key }),
    async lin => (await lin.call('journey/Traffic getList', {})).data?.map(({ seat }) => seat),
  ],
  car: [
    (lin, user_name) => lin.call('baoche/Order subOrder', { id: 2, user_name, user_phone: '13800000001', key }),
    async lin => (await lin.call('baoche/Order getOrderList', { order_status: 'all' })).data?.map(({ user_name }) => user_name),
  ],
  feedback: [
    (lin, content) => lin.call('feedback/Log addData', { model: { group: '其他', content, images: [], wechat: '', phone: '', qq: '' }, key }),
    async lin => (await lin.call('feedback/Log getMyList', {})).data?.map(({ content }) => content),
  ],
  medal: [
    (lin, note) => lin.call('medal/Suggest editData', { model: { id: '', name: '追雾人', note, kyes: '雾', images: [] }, key }),
    async lin => (await lin.call('medal/Suggest getList', {})).data?.map(({ note }) => note),
  ],
  visit: [
    (lin, content) => lin.call('map.location.comment.Info addComment', { model: { location_id: placeId, score: 5, tag_list: [], content, images: [] }, key }),
    async lin => (await lin.call('map.location.comment.Info myLocationComment', { location_id: placeId })).data?.map(({ content }) => content),
  ],
  mood: [
    (lin, user_note) => lin.call('sign/Log userSign', { mood_image: '/static/images/mood/happy.svg', mood_name: '开心', user_images: [], user_note, ...nowhere, key }),
    async lin => (await lin.call('sign/Log getLog', {})).data?.map(({ user_note }) => user_note),
  ],
  comment: [
    (lin, content) => lin.call('plan/Discuss addData', { model: { plan_id: planId, content, images: [], group: 'plan', pid: planId, link_user: [] }, key }),
    async lin => (await lin.call('plan/Discuss getPlanComment', { plan_id: planId, page: 1 })).data?.map(({ content }) => content),
  ],
  store: [
    (lin, name) => lin.call('store/Submit sendData', { model: { ...store, name }, key }),
    async lin => (await lin.call('city/Store getStoreList', { city_code: '350500', search: '' })).data?.filter(({ note }) => note === store.note).map(({ name }) => name),
  ],
  material: [
    (lin, value) => lin.call('plan/material/Oneself addData', { group_id: 0, components_type: 'text', components_json: { ...newItem({ ...blankValue('text'), value }), temp_id: '' }, key }),
    async lin => (await lin.call('plan/material/Oneself getList', { group_id: 0 })).data?.map(({ components_json: { value } }) => value.type === 'text' ? value.value : undefined),
  ],
  introduction: [
    (lin, content) => lin.call('map.location.Amend editData', { model: { location_id: placeId, content, id: '' }, key }),
    async lin => (await lin.call('map.location.Amend getMyLog', { location_id: placeId })).data?.map(({ content }) => content),
  ],
}

// No turn is sent, so `sending` in `sentOnce` doesn't match and no try is ranked: the one that
// arrives last counts. The second 先 is a plain repeat and 后 a correction, and both must get code 1
// and leave a single row.
it.each(Object.entries(forms))('an answer got lost and its writer went on writing: still one %s, with his last words', async (_, [send, read]) => {
  const lin = server.as('lin')
  // One after the other, since the order of arrival decides which word is the last.
  for (const word of ['先', '先', '后'])
    expect(await send(lin, word)).toMatchObject({ code: 1 })
  // Compares the whole list, so a second row fails the test as much as a wrong word. That works
  // while nobody else has written to the shared lists, such as the comments on mei's plan, so this
  // test has to come before those in which mei and yan send.
  expect(await read(lin)).toEqual(['后'])
})

/**
 * The first save of a plan joins the two tests that send turns, but not the one above, which sends
 * none. Its functions call their user mei, yet the second of those tests runs them as yan.
 */
const formsAndPlans: typeof forms = {
  ...forms,
  plan: [
    (mei, name) => mei.call('plan/Plan editPlan', { model: { id: -1, name }, key }),
    async mei => (await mei.call('plan/Plan getMyList', {})).data?.map(({ name }) => name),
  ],
}

// The newer try arrives first: turn 2 with 新, then turn 1 with 旧. Both have the same user, call
// and key, so the turn decides, and the late 旧 must not replace 新. Its own answer isn't checked,
// just what is stored.
it.each(Object.entries(formsAndPlans))('a line that was dead brings an older %s after the newer one: that stays', async (_, [send, read]) => {
  const mei = server.as('mei')
  // Puts the turn at the top level of the body, next to `key`, where `sentOnce` looks for it;
  // inside `model` it would go unnoticed. The readers get the bare `mei`, so they carry no turn.
  const sentAs = (turn: number): Lin => ({ call: (name, fields) => mei.call(name, { ...fields, turn }) })
  expect(await send(sentAs(2), '新')).toMatchObject({ code: 1 })
  await send(sentAs(1), '旧')
  // `toContain` and not `toEqual`, because some lists hold other rows as well: mei's plan 湖边 from
  // the setup stands next to 新, and the comments on it include lin's.
  expect(await read(mei)).toContain('新')
  expect(await read(mei)).not.toContain('旧')
  // Two windows send what has waited for a line.
  expect(await send(sentAs(1), '新')).toMatchObject({ code: 1 })
})

// The added entries change a row that exists instead of making one. Plan, introduction and medal
// have keys of their own, because yan also sends a new one of each to the same call under the
// shared key, and the two would pass for tries of one thing. The nickname's reader wraps its
// single value in a list, so that the same checks fit.
it.each(Object.entries({
  ...formsAndPlans,
  'name of a plan': [
    (yan, name) => yan.call('plan/Plan editPlan', { model: { id: yansPlan, name, version: 1 }, key: 'another-plan' }),
    async yan => (await yan.call('plan/Plan getMyList', {})).data?.map(({ name }) => name),
  ],
  'change of an introduction': [
    (yan, content) => yan.call('map.location.Amend editData', { model: { location_id: placeId, content, id: yansWords }, key: 'another-introduction' }),
    async yan => (await yan.call('map.location.Amend getMyLog', { location_id: placeId })).data?.map(({ content }) => content),
  ],
  'change of a medal': [
    (yan, note) => yan.call('medal/Suggest editData', { model: { id: yansMedal, name: '等雾人', note, kyes: '雾', images: [] }, key: 'another-medal' }),
    async yan => (await yan.call('medal/Suggest getList', {})).data?.map(({ note }) => note),
  ],
  'nickname': [
    (yan, value) => yan.call('user/Info changeUserInfo', { mode: 'nickname', value, key }),
    async yan => [(await yan.call('user/Info getUserIndexInfoSelf', {})).data!.nickname],
  ],
} satisfies typeof forms))('an older %s that is about to be stored when the newer one comes doesn\'t go over it', async (_, [send, read]) => {
  const yan = server.as('yan')
  const sentAs = (turn: number): Lin => ({ call: (name, fields) => yan.call(name, { ...fields, turn }) })
  // Bound before the spy is set, so this is the real method with its own `this`. Looked up inside
  // the mock, it would be the spy again.
  const transaction = server.db.transaction.bind(server.db)
  // Lets turn 2 slip in just as turn 1 opens its transaction: the newer call runs to its end, then
  // the older one goes on with its own work. Whatever was checked when turn 1 arrived is out of
  // date by then, so its rank has to be checked again along with the write. The mock must apply
  // once, since the newer call goes the same way and would otherwise start itself without end.
  vi.spyOn(server.db, 'transaction').mockImplementationOnce(async (...work) => {
    expect(await send(sentAs(2), '新')).toMatchObject({ code: 1 })
    return transaction(...work)
  })
  await send(sentAs(1), '旧')
  // Also proves that the two overlapped: had nothing opened a transaction, 新 would never have been
  // sent.
  expect(await read(yan)).toContain('新')
  expect(await read(yan)).not.toContain('旧')
})

// Turn 1 makes the plan, 2 and 3 open it, 4 closes it, then 3 and 2 arrive again. For calls that
// set readers, `sentOnce` takes the turn as the content, so the second turn 3 is known as that old
// try although its fields say the same as a new opening would. It gets code 1 as before, and the
// plan stays closed.
it.each(['first save', 'opening', 'diary\'s opening'] as const)('a plan that was closed on another page stays so when a slow line brings its %s once more', async (what) => {
  const lin = server.as('lin')
  // Fresh for each variant, and hiding the shared key: with a common one, the second variant's
  // `begin(1)` would repeat the first variant's and get its plan.
  const key = crypto.randomUUID()
  const begin = (turn: number) => lin.call('plan/Plan editPlan', { model: { id: -1, name: '湖边', show_status: 'all', comment_show_auth: 'all' }, key, turn })
  const id = (await begin(1)).data!
  // All three go out under the key that made the plan. The first save repeats the creation itself
  // with id -1, while the other two name the plan by its id.
  const open = {
    'first save': begin,
    'opening': (turn: number) => lin.call('plan/Plan editPlan', { model: { id, show_status: 'all' }, key, turn }),
    'diary\'s opening': (turn: number) => lin.call('plan/Comment editPlanAuth', { id, mode: 'all', key, turn }),
  }[what]
  const readers = async () => (await lin.call('plan/Plan getData', { plan_id: id })).data as PlanDetail
  // Asks for both fields, because one of the openings changes the plan's readers and another the
  // diary's. Either is enough to make this false.
  const isClosed = ({ show_status, comment_show_auth }: PlanDetail) => show_status === 'self' && comment_show_auth === 'in_user'
  await open(2)
  // Without an answer, he has tapped once more.
  await open(3)
  // Comes from another page, so it has a key of its own and can't pass for a repeat of an opening.
  await lin.call('plan/Plan editPlan', { model: { id, show_status: 'self', comment_show_auth: 'in_user' }, key: crypto.randomUUID(), turn: 4 })
  expect(await open(3)).toMatchObject({ code: 1 })
  await open(2)
  expect(isClosed(await readers())).toBe(true)
  // Whoever opens it again means it, but a first save knows nothing of what came after it.
  const isFirst = what === 'first save'
  // Turn 5 is new under this key, so no earlier answer fits it. The two openings undo the closing,
  // while the first save is turned away and leaves the plan closed, which makes `isFirst` the
  // expected state as well.
  expect(await open(5)).toMatchObject({ code: isFirst ? 6 : 1 })
  expect(isClosed(await readers())).toBe(isFirst)
})

it.each(['name and readers', 'creation'] as const)('a plan that was renamed and closed since stays so when a slow line brings the %s that an editor had sent before it was left', async (what) => {
  const lin = server.as('lin')
  const key = crypto.randomUUID()
  const begun = { id: -1, name: '湖边', show_status: 'all' } as const
  const id = (await lin.call('plan/Plan editPlan', { model: begun, key, turn: 1 })).data!
  const read = async () => (await lin.call('plan/Plan getData', { plan_id: id })).data as PlanDetail
  // Read before the renaming, so the late save carries the version that its editor had loaded.
  const { version } = await read()
  await lin.call('plan/Plan editPlan', { model: { id, name: '山里', show_status: 'self', version }, key: crypto.randomUUID(), turn: 3 })
  // The creation repeats model and key of turn 1 with a higher turn, so it isn't older than what
  // that key has seen. The edit has a fresh key and an outdated version. `id` has to follow
  // `...begun`, or its -1 would win and ask for a new plan.
  const late = what === 'creation' ? { model: begun, key } : { model: { ...begun, id, version }, key: crypto.randomUUID() }
  // Even the refusal names the plan in `data`, so a sender whose first answer was lost still
  // learns its id.
  expect(await lin.call('plan/Plan editPlan', { ...late, turn: 2 })).toMatchObject({ code: 6, data: id })
  expect(await read()).toMatchObject({ name: '山里', show_status: 'self' })
})

/** What stays as it was first sent. */
const things: Record<string, [send: (lin: Lin) => Promise<{ code: number, data?: unknown }>, count: (lin: Lin) => Promise<number | undefined>]> = {
  copy: [
    lin => lin.call('plan/Plan copyPlan', { plan_id: planId, name: '抄来的', key }),
    async lin => (await lin.call('plan/Plan getMyList', { search: '抄来的' })).data?.length,
  ],
  message: [
    lin => lin.call('chat/Msg addMsgToUser', { to_user_id: mei, msg_type: 'msg', msg_json: { type: 'text', value: '到了吗' }, key }),
    async lin => (await lin.call('chat/Log getFriendLog', { msg_user_id: mei })).data?.length,
  ],
  material: [
    lin => lin.call('plan/material/Oneself addData', { group_id: 0, components_type: 'text', components_json: { value: { ...blankValue('text'), value: '茶馆' } }, key }),
    async lin => (await lin.call('plan/material/Oneself getList', { group_id: 0 })).data?.length,
  ],
  checklist: [
    lin => lin.call('plan/Goal editData', { model: { name: '海边', data_json: [{ name: '泳衣', isOk: false }] }, key }),
    async lin => (await lin.call('plan/Goal getList', {})).data?.length,
  ],
  route: [
    lin => lin.call('Cache addData', { mode: 'passing', data_json: '{}', key }),
    async lin => (await lin.call('Cache getData', { mode: 'passing' })).data?.length,
  ],
  ownMood: [
    lin => lin.call('sign/Mood userAdd', { image: '/static/images/mood/happy.svg', name: '发呆', key }),
    async lin => (await lin.call('sign/Mood getUserList', {})).data?.length,
  ],
  // What exists once for its user isn't refused as known because his first answer was lost.
  category: [
    lin => lin.call('plan/bill/Temp upTemp', { icon: 'vuesax-linear-coffee', name: '茶', key }),
    async lin => (await lin.call('plan/bill/Temp getUserUp', {})).data?.length,
  ],
  label: [
    lin => lin.call('tag/Info addTag', { group: 'location', name: '喝茶', key }),
    async lin => (await lin.call('tag/Info getUserTag', { group: 'location' })).data?.length,
  ],
  planner: [
    lin => lin.call('ai/Journey aiPlan', { content: '杭州两天', key }),
    async lin => (await lin.call('ai/Journey getLogList', {})).data?.length,
  ],
}

// Two sends overlap and a third follows when both are done, so the race and the later repeat are
// covered in one run.
it.each(Object.entries(things))('tapped twice, at once or after a lost answer, one %s is made', async (_, [send, count]) => {
  const lin = server.as('lin')
  const replies = [...await Promise.all([send(lin), send(lin)]), await send(lin)]
  expect(replies.map(({ code }) => code)).toEqual([1, 1, 1])
  // A `Set` compares objects by identity, so this suits ids and other plain values; equal-looking
  // objects would count as three.
  expect(new Set(replies.map(({ data }) => data)).size).toBe(1)
  // Lin's material from the first test went to the same call under the same key, so even there the
  // list must hold one row and not two.
  expect(await count(lin)).toBe(1)
})

/** Something of lin's that he takes away. */
const removals: Record<string, (lin: Lin) => Promise<(key?: string) => Promise<{ code: number }>>> = {
  'plan': async (lin) => {
    // A plan of its own, so that `planId` survives the removal; later tests still need it.
    const plan_id = (await lin.call('plan/Plan editPlan', { model: { id: -1, name: '旧计划' } })).data!
    return key => lin.call('plan/Plan removePlan', { plan_id, key })
  },
  'check-in': async (lin) => {
    const id = (await lin.call('map.location.comment.Info addComment', { model: { location_id: placeId, score: 5, tag_list: [], content: '来过', images: [] } })).data!
    return key => lin.call('map.location.comment.Info deleteComment', { id, key })
  },
  'comment': async (lin) => {
    const id = (await lin.call('plan/Discuss addData', { model: { plan_id: planId, content: '好', images: [], group: 'plan', pid: planId, link_user: [] } })).data!
    return key => lin.call('plan/Discuss deleteData', { id, key })
  },
}

// Each table function makes the thing first and returns its removal, so the repeats all aim at the
// same row. The replies are compared whole, not just by code.
it.each(Object.entries(removals))('a %s is taken away once, and whoever missed the answer gets it again', async (_, begin) => {
  const remove = await begin(server.as('lin'))
  const replies = [...await Promise.all([remove(key), remove(key)]), await remove(key)]
  expect(replies).toEqual([replies[0], replies[0], replies[0]])
  expect(replies[0]!.code).toBe(1)
  // Without a key the call can't be matched with the earlier ones. It really runs, and fails
  // because the thing is gone.
  expect((await remove()).code).toBe(0)
})

/** How something is to be from now on, the opposite, and whether it is so. */
const settings: Record<string, (lin: Lin) => Promise<[on: (key: string) => Promise<{ code: number }>, off: (key: string) => Promise<{ code: number }>, isOn: () => Promise<boolean>]>> = {
  'somebody who is blocked': async lin => [
    key => lin.call('friend/Black addData', { to_user_id: mei, key }),
    key => lin.call('friend/Black removeData', { to_user_id: mei, key }),
    async () => (await lin.call('friend/Black getList', {})).data!.length > 0,
  ],
  'a member who was sent away': async (lin) => {
    // With `self`, yan reads the plan as a member or not at all, so a failing `getData` shows that
    // he is out.
    const plan_id = (await lin.call('plan/Plan editPlan', { model: { id: -1, name: '我们的', show_status: 'self' } })).data!
    const yan = (await server.as('yan').call('user/Info getUserIndexInfoSelf', {})).data!.id
    await befriend('lin', 'yan')
    return [
      key => lin.call('plan/Friend removeUser', { plan_id, add_user_id: yan, key }),
      key => lin.call('plan/Friend addFriend', { plan_id, add_user_id: yan, key }),
      async () => (await server.as('yan').call('plan/Plan getData', { plan_id })).code !== 1,
    ]
  },
  'somebody who has left': async (lin) => {
    // Lin isn't in mei's plan at first, so `off`, which lets him join through the share entry, has
    // to come before `on`.
    const plan_id = (await server.as('mei').call('plan/Plan editPlan', { model: { id: -1, name: '我们的', show_status: 'self' } })).data!
    const id = (await server.as('mei').call('plan/Friend addShareLog', { plan_id, share_group: 'all' })).data!
    return [
      key => lin.call('Plan/plan outPlan', { plan_id, key }),
      key => lin.call('plan/Friend addPlan', { id, key }),
      async () => (await lin.call('plan/Plan getData', { plan_id })).code !== 1,
    ]
  },
}

/**
 * Makes two users follow each other. Both ids are fetched first because each call needs the other
 * one's; `Promise.all` keeps the order, so `one` belongs to `pair[0]`.
 */
async function befriend(...pair: [string, string]) {
  const [one, other] = await Promise.all(pair.map(async who => (await server.as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id))
  await server.as(pair[0]).call('friend/Follow editFollow', { to_user_id: other!, type: 1 })
  await server.as(pair[1]).call('friend/Follow editFollow', { to_user_id: one!, type: 1 })
}

// A setting must act again under an old key if it was turned round in between. `key-of-old`
// switches on at the second, third and fifth step; were the fifth answered from memory, the state
// would stay off.
it.each(Object.entries(settings))('%s: taken back and done again under a key of old, it is so', async (_, begin) => {
  const [on, off, isOn] = await begin(server.as('lin'))
  // Starts with `off`, which must succeed even where nothing is on yet, as with mei before lin
  // blocks her.
  for (const [change, wanted] of [[off, false], [on, true], [on, true], [off, false], [on, true]] as const) {
    expect((await change(change === on ? 'key-of-old' : 'key-back')).code).toBe(1)
    expect(await isOn()).toBe(wanted)
  }
  // Leaves the setting taken back, because the server is shared and lin writes to mei again in the
  // next test.
  await off('')
})

it('a key stands for what was said in one place: elsewhere, the same words are said as well', async () => {
  const lin = server.as('lin')
  const an = (await server.as('an').call('user/Info getUserIndexInfoSelf', {})).data!.id
  // Text and key are the same, and the receivers differ. Were the key matched without the
  // receiver, the second message would pass for a repeat and never reach an.
  for (const to_user_id of [mei, an])
    await lin.call('chat/Msg addMsgToUser', { to_user_id, msg_type: 'msg', msg_json: { type: 'text', value: '早' }, key: 'to-everybody' })
  expect((await lin.call('chat/Log getFriendLog', { msg_user_id: an })).data).toMatchObject([{ msg_json: { value: '早' } }])

  // The copy starts without the comments of its source, which has several by now, so the single
  // one expected below is the one sent here.
  const copy = (await lin.call('plan/Plan copyPlan', { plan_id: planId, name: '' })).data!
  for (const plan_id of [planId, copy])
    await lin.call('plan/Discuss addData', { model: { plan_id, content: '好', images: [], group: 'plan', pid: plan_id, link_user: [] }, key: 'to-everybody' })
  expect((await lin.call('plan/Discuss getPlanComment', { plan_id: copy })).data).toHaveLength(1)
})
