/*
 * Drives the calls around a plan's diary and checks who gets to read what: by the diary's own
 * setting, by that of its plan, after a block and after a member's save. Posts, and bills with
 * them, mostly go straight into the tables, while plans are made through the calls, so that the
 * rights are set as a client would set them. One server serves all tests, and the follows made at
 * the start decide who counts as friend or follower. The tests make plans of their own, so lists
 * asked by plan don't mix.
 */
import type { PlanDetail } from '@contract/records/plan'
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { beforeAll, expect, it } from 'vitest'
import { addMember } from '../../data/plans/members'
import { bills } from '../../data/schema/bill'
import { diaryPosts } from '../../data/schema/diary'
import { places } from '../../data/schema/place'
import { sights } from '../../services/gazetteer/tables'
import { freshServer } from '../../testing'

let server: Awaited<ReturnType<typeof freshServer>>
/**
 * Asks as the user himself, since the calls below name people by number and the tests by word.
 */
const idOf = async (who: string) => (await server.as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id

beforeAll(async () => {
  server = await freshServer()
  const [author, friend] = [await idOf('author'), await idOf('friend')]
  // Author and friend follow each other, the follower is not followed back, and the stranger has
  // no tie at all. The rows for 'follow' and 'friend' below differ only by this.
  await server.as('friend').call('friend/Follow editFollow', { to_user_id: author, type: 1 })
  await server.as('follower').call('friend/Follow editFollow', { to_user_id: author, type: 1 })
  await server.as('author').call('friend/Follow editFollow', { to_user_id: friend, type: 1 })
})

/**
 * Saves a plan of one day with one place as the author and returns its id. The fields are spread
 * last, so a test sets only what it is about. The place matters to the test on advice, which needs
 * a city and something that the plan has already.
 */
async function newPlan(fields: { comment_show_auth?: string, show_status?: 'self' }) {
  const [day] = newDays(1)
  day!.componentList = [newItem({ ...blankValue('location'), name: '西湖', data: { province: '浙江省', city: '杭州市', name: '西湖' } })]
  const { data } = await server.as('author').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', plan_json: { list: [day!], map: {} }, ...fields } })
  return data!
}

// A row gives the settings of a plan and those who may read its diary; whoever of the five isn't
// named must find nothing. Undefined stands for a caller who hasn't signed in. In the last row the
// diary is for all but the plan is private, and the narrower of the two holds.
it.each<[Parameters<typeof newPlan>[0], (string | undefined)[]]>([
  [{ comment_show_auth: 'all' }, ['author', 'friend', 'follower', 'stranger', undefined]],
  [{ comment_show_auth: 'follow' }, ['author', 'friend', 'follower']],
  [{ comment_show_auth: 'friend' }, ['author', 'friend']],
  [{ comment_show_auth: 'in_user' }, ['author']],
  [{ comment_show_auth: 'all', show_status: 'self' }, ['author']],
])('the diary of a plan with %o is open to %o', async (fields, readers) => {
  const plan_id = await newPlan(fields)
  await server.db.insert(diaryPosts).values({ planId: plan_id, userId: await idOf('author'), title: '雾', images: ['/a.jpg'] })
  for (const reader of ['author', 'friend', 'follower', 'stranger', undefined]) {
    // List and count are asked together, because a count of 1 beside an empty list would betray
    // that there is something to read.
    const [list, count] = await Promise.all([server.as(reader).call('plan/Comment getList', { plan_id }), server.as(reader).call('plan/Comment getCommentCount', { plan_id })])
    const open = readers.includes(reader)
    // A closed diary looks just like an empty one: no refusal, but [] and 0. The reader's name is
    // passed as the message, or a failure in the loop wouldn't tell whose turn it was.
    expect([list.data!.map(post => post.title), count.data], String(reader)).toEqual(open ? [['雾'], 1] : [[], 0])
  }
})

it('an opening that a slow line brings late goes over nothing that its author has chosen elsewhere since', async () => {
  const author = server.as('author')
  const id = (await author.call('plan/Plan editPlan', { model: { id: -1, name: '海边', comment_show_auth: 'in_user' } })).data!
  const read = async () => (await author.call('plan/Plan getData', { plan_id: id })).data as PlanDetail
  const { version } = await read()
  // The version stays the one read at the start for all three choices, so only key and turn can
  // tell them apart. The turn is spread in, as TypeScript doesn't check spread members for being
  // excess in a literal.
  const choose = (mode: 'all' | 'friend' | 'in_user', key: string, turn: number) => author.call('plan/Comment editPlanAuth', { id, mode, version, key, ...{ turn } })
  expect(await choose('friend', 'other page', 2)).toMatchObject({ code: 1 })
  // The same page may choose again though its version is from before its first choice: turn 3
  // follows turn 2 under one key.
  expect(await choose('in_user', 'other page', 3)).toMatchObject({ code: 1 })
  // Another key with the same old version is overtaken, which is code 6, and the last choice,
  // 'in_user', stands.
  expect(await choose('all', 'first page', 1)).toMatchObject({ code: 6 })
  expect(await read()).toMatchObject({ comment_show_auth: 'in_user' })
})

it('what is noted of an expense stays in the book, though everybody reads the entry that tells of it', async () => {
  const [planId, userId] = [await newPlan({ comment_show_auth: 'all' }), await idOf('author')]
  const [post] = await server.db.insert(diaryPosts).values({ planId, userId, title: '雾' }).returning()
  await server.db.insert(bills).values({ planId, userId, payerId: userId, diaryPostId: post!.id, icon: 'a', category: '门票', price: 60, note: '给他的惊喜', paidAt: new Date() })
  // Gives price and note twice, from the list and from the single entry, since the two calls could
  // differ in what they hide.
  const read = async (who?: string) => [(await server.as(who).call('plan/Comment getList', { plan_id: planId })).data![0], (await server.as(who).call('plan/Comment getInfo', { id: post!.id })).data].map(post => [post!.buy_price, post!.buy_name])
  // Without signing in one reads the price, 60, but an empty note; the author reads both.
  expect([await read(), await read('author')]).toEqual([[[60, ''], [60, '']], [[60, '给他的惊喜'], [60, '给他的惊喜']]])
})

it('whom somebody has blocked no longer travels by her plan, and finds her and her diary in nobody\'s', async () => {
  const [she, he] = [server.as('she'), server.as('he')]
  const her = (await she.call('plan/Plan editPlan', { model: { id: -1, name: '海边', show_status: 'all' } })).data!
  const [userId, friends] = [await idOf('she'), await newPlan({ comment_show_auth: 'all' })]
  // She writes one post in her own plan and one in the author's. The first is skipped here, so
  // post is the one in the author's plan, which the bill below belongs to.
  const [, post] = await server.db.insert(diaryPosts).values([her, friends].map(planId => ({ planId, userId, title: '雾', latitude: 30, longitude: 120 }))).returning()
  await addMember(server.db, friends, userId)
  await server.db.insert(bills).values({ planId: friends, userId, payerId: userId, diaryPostId: post!.id, icon: 'a', category: '门票', price: 60, paidAt: new Date() })
  // He takes up and collects her plan before the block, so that there is something for it to take
  // away.
  await he.call('plan/Ing edit', { plan_id: her, type: 1 })
  await he.call('plan/Collect edit', { plan_id: her, type: 1 })
  // Counts what he finds, in this order: plans under way, collected plans, list and map of her
  // plan, list and map of the author's, the travellers of the author's, and at last the sum spent
  // there.
  async function found() {
    const diaries = [her, friends].flatMap(plan_id => [he.call('plan/Comment getList', { plan_id }), he.call('plan/Comment getListMini', { plan_id })])
    const lists = await Promise.all([he.call('plan/Ing getList', {}), he.call('plan/Collect getList', {}), ...diaries, he.call('plan/Friend getPlanUserList', { plan_id: friends })])
    return [...lists.map(({ data }) => data!.length), (await he.call('plan/Comment getPlayInfo', { plan_id: friends })).data!.price_all]
  }
  const opens = async () => [await he.call('plan/Comment getInfo', { id: post!.id }), await he.call('plan/Plan getData', { plan_id: her })].map(({ code }) => code)
  expect([await found(), await opens()]).toEqual([[1, 1, 1, 1, 1, 1, 2, 60], [1, 1]])
  await she.call('friend/Black addData', { to_user_id: await idOf('he') })
  // After the block her plan and her posts are gone from his lists, travellers fall from 2 to 1 as
  // only the author is left, and her 60 drops out of the sum. Her post is refused with 0, her plan
  // answers 3.
  expect([await found(), await opens()]).toEqual([[0, 0, 0, 0, 0, 0, 1, 0], [0, 3]])
})

it('its author alone opens it, whatever a member saves with the plan', async () => {
  const plan_id = await newPlan({ comment_show_auth: 'friend' })
  await server.as('author').call('plan/Friend addFriend', { plan_id, add_user_id: await idOf('friend') })
  // The rows build on one another in one plan. A member's 'all' or '' is passed over without
  // failing the save, since his new name for the plan is kept; the same 'all' from the author
  // takes effect.
  for (const [who, name, sent, kept] of [['friend', '湖边的三天', 'all', 'friend'], ['friend', '湖边', '', 'friend'], ['author', '湖边的四天', 'all', 'all']] as const) {
    expect(await server.as(who).call('plan/Plan editPlan', { model: { id: plan_id, name, comment_show_auth: sent } })).toMatchObject({ code: 1 })
    expect((await server.call('plan/Plan getData', { plan_id })).data).toMatchObject({ name, comment_show_auth: kept })
  }
})

it('what was written while its plan was private stays among the travellers when a member opens that, until the author opens it too', async () => {
  const plan_id = await newPlan({ show_status: 'self' })
  await server.as('author').call('plan/Friend addFriend', { plan_id, add_user_id: await idOf('friend') })
  await server.db.insert(diaryPosts).values({ planId: plan_id, userId: await idOf('author'), title: '雾' })
  // The member sends both settings at once. The plan opens, but what he asks for the diary isn't
  // his to give.
  expect(await server.as('friend').call('plan/Plan editPlan', { model: { id: plan_id, show_status: 'all', comment_show_auth: 'all' } })).toMatchObject({ code: 1 })
  const read = async () => (await server.call('plan/Comment getList', { plan_id })).data!.length
  // Read without signing in: the plan answers 1 while its diary still shows nothing.
  expect([(await server.call('plan/Plan getData', { plan_id })).code, await read()]).toEqual([1, 0])
  await server.as('author').call('plan/Comment editPlanAuth', { id: plan_id, mode: 'all' })
  expect(await read()).toBe(1)
})

// Columns are the plan's setting before and after, then the diary's before and after. Opening a
// plan mustn't open older posts to more people: from 'follow' to 'all', a diary for 'all' becomes
// one for 'follow', while one for 'friend' is narrow enough to stay. Behind a password it falls
// back to 'in_user'. Where the plan doesn't open further, as from 'all' to 'pass' or with a new
// password, nothing changes.
it.each([
  ['pass', 'all', 'all', 'in_user'],
  ['pass', 'follow', 'friend', 'in_user'],
  ['follow', 'all', 'all', 'follow'],
  ['follow', 'all', 'friend', 'friend'],
  ['all', 'pass', 'all', 'all'],
  ['pass', 'pass', 'all', 'all'],
] as const)('the diary of a plan for %s that a member makes one for %s is no longer for "%s" but for "%s"', async (show_status, opened, readers, kept) => {
  const { data: plan_id } = await server.as('author').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', show_status, pass: '246810', comment_show_auth: readers } })
  await server.as('author').call('plan/Friend addFriend', { plan_id: plan_id!, add_user_id: await idOf('friend') })
  // The diary has a post in it, so there is something that the opening could expose.
  await server.db.insert(diaryPosts).values({ planId: plan_id!, userId: await idOf('author'), title: '雾' })
  await server.as('friend').call('plan/Plan editPlan', { model: { id: plan_id!, show_status: opened, pass: '135791' } })
  expect((await server.as('author').call('plan/Plan getData', { plan_id: plan_id! })).data).toMatchObject({ show_status: opened, comment_show_auth: kept })
})

it('counts the posts of a trip under way for its members, and those of a user', async () => {
  const lin = server.as('lin')
  const { data: plan_id } = await lin.call('plan/Plan editPlan', { model: { id: -1, name: '湖边', plan_json: { list: [], map: {} } } })
  // One post is lin's and one the friend's: the trip counts 2, the user's own figure only 1.
  await server.db.insert(diaryPosts).values([{ planId: plan_id!, userId: await idOf('lin') }, { planId: plan_id!, userId: await idOf('friend') }])
  await lin.call('plan/Ing edit', { plan_id: plan_id!, type: 1 })
  expect((await lin.call('plan/Ing getList', {})).data).toMatchObject([{ plan_id, play_info: { log_count: 2 } }])
  expect((await lin.call('user/Info getUserEchoInfo', {})).data).toMatchObject({ log_count: 1 })
})

it('advises on the cities of a plan, leaving out what it has already', async () => {
  // A user had added it before it came with the app.
  const temple = sights.find(({ name }) => name === '灵隐寺')!
  // The id is cleared so that the table gives its own, and the sight's id goes into its own
  // column, which ties the stored place to the sight.
  const [added] = await server.db.insert(places).values({ ...temple, id: undefined, sight: temple.id, province: '浙江省', city: '杭州市' }).returning()
  const { data } = await server.call('ai/Suggest getData', { plan_id: await newPlan({}) })
  expect(data!.map(city => city.city_name)).toEqual(['杭州'])
  expect(data![0]!.ai_list.length).toBeGreaterThan(2)
  // The path leads to the stored place, by its id and not by that of the sight.
  expect(data![0]!.ai_list).toContainEqual(expect.objectContaining({ name: '灵隐寺', path: `/pages/travels/location/info?id=${added!.id}` }))
  expect(data![0]!.ai_list.map(entry => entry.name)).not.toContain('西湖')
  // Nobody is signed in here, so a private plan gets no advice at all, or its cities would show
  // through.
  expect((await server.call('ai/Suggest getData', { plan_id: await newPlan({ show_status: 'self' }) })).data).toEqual([])
})

it('its map shows the newest thousand moments with a place in their order, each by its first line and picture', async () => {
  const plan_id = await newPlan({ comment_show_auth: 'all' })
  const userId = await idOf('author')
  // The minute is both title and time, so order can be read from the titles. The content begins
  // with an empty line on purpose.
  const at = (minute: number) => ({ planId: plan_id, userId, title: String(minute), content: '\n断桥\n残雪', images: ['/a.jpg', '/b.jpg'], latitude: 30, longitude: 120, happenedAt: new Date(60_000 * minute) })
  // The post of minute 2000 is the newest but has no latitude, so it doesn't count. The others go
  // in from 1001 down to 1, against their order in time.
  await server.db.insert(diaryPosts).values([{ ...at(2000), latitude: null }, ...Array.from({ length: 1001 }, (_, i) => at(1001 - i))])
  const { data } = await server.call('plan/Comment getListMini', { plan_id })
  // Of 1001 moments the oldest, minute 1, is dropped. The rest run from old to new, hence '1001'
  // at the end.
  expect([data!.length, data!.at(-1)!.title]).toEqual([1000, '1001'])
  // Minute 2 comes first, at 2 × 60 = 120 seconds. The empty line is passed over for '断桥', and one
  // picture of two is left.
  expect(data![0]).toMatchObject({ title: '2', content: '断桥', images: ['/a.jpg'], latitude: 30, user_ing_time: 120 })
})
