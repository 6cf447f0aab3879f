/*
 * Runs the calls around posts against one server and its database: publishing, comments, likes,
 * blocks, notices, tags and removal. The first hook creates four people and who follows whom, and
 * fills `ids`, which the helpers and tests use. The data is shared, so what one test leaves behind
 * is there for the next; that is why blocks are lifted again and notices emptied before they are
 * looked at. In replies, `code` 1 is success and 0 a refusal.
 */
import type { PostDraft } from '@contract/records/post'
import type { TestServer } from '../../testing'
import { blankPost } from '@contract/records/post'
import { eq } from 'drizzle-orm'
import { beforeAll, expect, it } from 'vitest'
import { createPlan } from '../../data/plans/plans'
import { notices } from '../../data/schema/notice'
import { posts } from '../../data/schema/post'
import { follows, users } from '../../data/schema/user'
import { freshServer } from '../../testing'

const people = ['lin', 'mei', 'an', 'bo'] as const
type Who = typeof people[number]

let server: TestServer
/**
 * Empty until `beforeAll` has run, so the table of `it.each`, which is built while the tests are
 * being collected, can't use it.
 */
const ids = {} as Record<Who, number>
const lake = { address: '北山街', address_name: '断桥', province_name: '浙江省', city_name: '杭州市', area_name: '西湖区', latitude: '30.26', longitude: '120.15' }
const picture = '/pictures/place/1.svg'

beforeAll(async () => {
  server = await freshServer()
  for (const user of await server.db.insert(users).values(people.map(nickname => ({ nickname }))).returning())
    ids[user.nickname as Who] = user.id
  // Mei and An are friends of Lin's; Bo only follows.
  const pairs: [Who, Who][] = [['lin', 'mei'], ['mei', 'lin'], ['lin', 'an'], ['an', 'lin'], ['bo', 'lin']]
  await server.db.insert(follows).values(pairs.map(([from, to]) => ({ userId: ids[from], toUserId: ids[to] })))
})

/**
 * Lays `model` over a draft that would pass, so a test names just what matters to it. A model with
 * an `id` changes that post. The whole reply comes back, so that refusals can be checked too.
 */
function publish(model: Partial<PostDraft>, who: Who = 'lin') {
  return server.as(who).call('square/Publish addData', { model: { ...blankPost('image'), title: '雾里的湖', images: [picture], ...model } })
}

/**
 * Meant for posts that open: `!` checks nothing at run time, so tests of a refusal look at the
 * reply's `code` instead.
 */
async function read(id: number, who?: Who) {
  const reply = await server.as(who).call('square/Publish getInfo', { id })
  return reply.data!
}

/** Whom a deed tells of itself, and why. */
async function told(deed: () => Promise<unknown>) {
  // Notices of earlier tests would otherwise be counted as this deed's.
  await server.db.delete(notices)
  await deed()
  return (await server.db.select().from(notices)).map(({ userId, title }) => [people.find(name => ids[name] === userId), title])
}

it('a post is read back as it was written, and changed by its author alone', async () => {
  const plan = await createPlan(server.db, ids.lin, { name: '湖边', show_status: 'self' })
  const written = { title: '雾里的湖', content: '六点', tag_list: ['看湖', '早起'], link_plan_ids: [plan], link_user: [ids.mei], ...lake }
  const { data: id } = await publish(written)
  expect(await read(id!, 'lin')).toMatchObject({ ...written, plan_list: [{ name: '湖边' }], link_user_list: [{ nickname: 'mei' }], image_size: { width: expect.any(Number) } })
  // The plan is private: nobody else learns of it.
  expect([(await read(id!, 'mei')).plan_list, (await read(id!)).link_plan_ids]).toEqual([[], []])
  // Bo follows Lin without being followed back, and that is enough for `is_follow`. The author
  // doesn't follow himself.
  expect([(await read(id!, 'bo')).userInfo.is_follow, (await read(id!, 'lin')).userInfo.is_follow]).toEqual([true, false])

  expect(await publish({ id: id!, title: '我的' }, 'mei')).toMatchObject({ code: 0 })
  // The undefined `address_name` replaces the one in `written`, and the stored 断桥 then stays,
  // though the address beside it changes.
  expect(await publish({ ...written, id: id!, title: '雾散了', address: '白堤', address_name: undefined })).toMatchObject({ code: 1, data: id })
  expect(await read(id!)).toMatchObject({ title: '雾散了', address: '白堤', address_name: '断桥' })
})

it('a post that is sent twice is one', async () => {
  const model = { ...blankPost('image'), title: '一次', images: [picture] }
  // Both requests are under way at once, so neither can count on finding the other's post already
  // stored.
  const sent = await Promise.all([1, 2].map(() => server.as('an').call('square/Publish addData', { model, key: 'one-of-them' })))
  expect(sent[0]).toEqual(sent[1])
  const titles = async () => (await server.as('an').call('square/Publish getList', {})).data!.map(({ title }) => title)
  expect(await titles()).toEqual(['一次'])
  // An answer was lost: its draft is corrected, and then becomes another post.
  for (const [title, image] of [['一次，改过', picture], ['明天', '/pictures/place/2.svg']])
    await server.as('an').call('square/Publish addData', { model: { ...model, title: title!, images: [image!] }, key: 'one-of-them' })
  // The key alone doesn't decide. With the same picture and a new title, the first post was
  // changed; with both title and picture new, a second post was made under the same key. The
  // newest stands first.
  expect(await titles()).toEqual(['明天', '一次，改过'])
})

it('what was deleted after its answer was lost isn\'t said to be there when it is sent again', async () => {
  const as = server.as('an')
  // The key stays the same for each sending, so that the title alone tells a repeat from something
  // new.
  const post = (title: string) => as.call('square/Publish addData', { model: { ...blankPost('image'), title, images: [picture] }, key: 'its-answer-was-lost' })
  const { data: id } = await post('湖')
  const say = (content: string) => as.call('square/Comment addData', { model: { square_id: id!, pid: id!, group: 'square', content, images: [], link_user: [] }, key: 'its-answer-was-lost' })
  await as.call('square/Comment deleteData', { id: (await say('真美')).data! })
  // The same words under the same key are taken for the lost request and refused, as that comment
  // is deleted by now. One more character, as in 真美！, makes it a new comment.
  expect([await say('真美'), await say('真美！')].map(({ code }) => code)).toEqual([0, 1])
  await as.call('square/Publish deleteData', { id: id! })
  // Posts follow the same rule: 湖 is refused, while 湖边 is a new post in spite of its old key and
  // picture.
  expect([await post('湖'), await post('湖边')].map(({ code }) => code)).toEqual([0, 1])
})

it('a post without an address has no place at all', async () => {
  const { data: id } = await publish(lake)
  // The other fields of `lake` are still sent, so it is the empty address that clears them.
  await publish({ ...lake, id: id!, address: '' })
  expect(await read(id!)).toMatchObject({ address: '', address_name: '', province_name: '', city_name: '', area_name: '', latitude: '', longitude: '' })
})

it('reminds friends, each once', async () => {
  let id = 0
  // Bo is named as well but is no friend, so he isn't told. The id is assigned inside the deed
  // because `told` has to empty the notices before the post exists.
  expect(await told(async () => void (id = (await publish({ link_user: [ids.mei, ids.bo] })).data!))).toEqual([['mei', '提醒你看这篇笔记']])
  // Who was a friend when he was named stays named.
  await server.as('mei').call('friend/Follow editFollow', { to_user_id: ids.lin, type: 0 })
  // Mei was told of this post already and An is new to it, so one notice goes out.
  expect(await told(() => publish({ id, link_user: [ids.mei, ids.an] }))).toEqual([['an', '提醒你看这篇笔记']])
  expect((await read(id)).link_user).toEqual([ids.mei, ids.an])
  // A block takes Mei off the list, which her unfollowing did not.
  await server.as('mei').call('friend/Black addData', { to_user_id: ids.lin })
  expect((await read(id)).link_user).toEqual([ids.an])
  // Later tests have Mei comment on Lin's posts, so the block is lifted here.
  await server.as('mei').call('friend/Black removeData', { to_user_id: ids.lin })
})

// Each model spoils one thing in a draft that would pass. `//example.com/a.jpg` looks like a local
// path but names another host. In `/store/%2E./api/user/Login/logout`, URL parsing reads `%2E.` as
// `..`, so the address resolves to `/api/user/Login/logout`. The ten pictures are one picture
// repeated, so repeats count towards the limit of 9.
it.each([
  ['a picture from elsewhere', { images: ['https://example.com/a.jpg'] }, '请重新上传图片或视频'],
  ['a cover from elsewhere', { video_image: '//example.com/a.jpg' }, '请重新上传图片或视频'],
  ['a picture that asks something else of the server', { images: ['/store/%2E./api/user/Login/logout'] }, '请重新上传图片或视频'],
  ['ten pictures', { images: Array.from({ length: 10 }, () => picture) }, '最多上传9张图片'],
  ['no picture', { images: [] }, '请至少上传一张图片'],
  ['no video', { type: 'video' as const }, '请上传视频'],
  ['no title', { title: ' ' }, '请输入标题'],
  ['a plan that isn\'t there', { link_plan_ids: [999] }, '添加的计划已失效，请重新选择'],
])('refuses a post with %s', async (_, model, msg) => {
  expect(await publish(model)).toMatchObject({ code: 0, msg })
})

it('a comment is words or a picture', async () => {
  const { data: id } = await publish({})
  const say = (content: string, images: string[]) => server.as('mei').call('square/Comment addData', { model: { square_id: id!, pid: id!, group: 'square', content, images, link_user: [] } })
  // A picture without words passes, while a space alone counts as no words.
  expect([await say('', [picture]), await say(' ', [])].map(({ code }) => code)).toEqual([1, 0])
  // Among the posts of friends its text alone is shown.
  expect((await server.as('an').call('square/Topic getMyFriendList', {})).data!.find(post => post.id === id)!.comment_list).toMatchObject([{ content: '[图片]' }])
})

it('a like of a comment counts once, by whichever call it is taken back', async () => {
  const plan_id = await createPlan(server.db, ids.lin, { name: '湖边', show_status: 'all' })
  const as = server.as('mei')
  const { data: pid } = await as.call('plan/Discuss addData', { model: { plan_id, pid: plan_id, group: 'plan', content: '真美', images: [], link_user: [] } })
  // Liked by one call, taken back by the other and liked again: 1, 0, 1. The count has to end at
  // 1, not 2, so both calls must work on the same like.
  for (const [name, type] of [['plan/Like like', 1], ['square/Like like', 0], ['plan/Like like', 1]] as const)
    await as.call(name, { pid: pid!, group: 'comment', type })
  expect((await as.call('plan/Discuss getPlanComment', { plan_id })).data).toMatchObject([{ like_number: 1, is_like: true }])
})

it('who is blocked can\'t open, like, collect or comment', async () => {
  const { data: id } = await publish({})
  const as = server.as('bo')
  // Gives Bo a comment to see, so that the empty list further down can come from the block alone.
  await server.as('mei').call('square/Comment addData', { model: { square_id: id!, pid: id!, group: 'square', content: '真美', images: [], link_user: [] } })
  const talk = async () => (await as.call('square/Comment getSquareComment', { square_id: id! })).data!.map(({ content }) => content)
  expect(await talk()).toEqual(['真美'])
  // A function, since the same four calls are made again once the block is lifted. The codes stand
  // in the order of the calls.
  const deeds = () => Promise.all([
    as.call('square/Publish getInfo', { id: id! }),
    as.call('square/Like like', { pid: id!, group: 'square', type: 1 }),
    as.call('square/Collect edit', { square_id: id!, type: 1 }),
    as.call('square/Comment addData', { model: { square_id: id!, pid: id!, group: 'square', content: '好', images: [], link_user: [] } }),
  ])
  await server.as('lin').call('friend/Black addData', { to_user_id: ids.bo })
  expect((await deeds()).map(({ code }) => code)).toEqual([0, 0, 0, 0])
  // The comments come back as an empty list, where the four calls above are refused.
  expect(await talk()).toEqual([])
  await server.as('lin').call('friend/Black removeData', { to_user_id: ids.bo })
  expect((await deeds()).map(({ code }) => code)).toEqual([1, 1, 1, 1])
  // This like dates from the second round, as the first was refused.
  expect((await server.as('lin').call('square/Like getLikeList', { id: id! })).data).toMatchObject([{ userInfo: { nickname: 'bo' } }])

  // What he had marked, or was sent as a card, tells nothing of it from then on.
  await server.as('mei').call('chat/Msg addMsgToUser', { to_user_id: ids.bo, msg_type: 'msg', msg_json: { type: 'note', value: { id: id! } } })
  const traces = async () => JSON.stringify(await Promise.all([as.call('square/Like getLog', {}), as.call('square/Collect getLog', {}), as.call('chat/Log getFriendLog', { msg_user_id: ids.mei })]))
  // The title can show in three places: Bo's likes, his collections and the card in his chat with
  // Mei. Each holds it once, which makes 3.
  expect((await traces()).match(/雾里的湖/g)).toHaveLength(3)
  await server.as('lin').call('friend/Black addData', { to_user_id: ids.bo })
  expect(await traces()).not.toContain('雾里的湖')
  await server.as('lin').call('friend/Black removeData', { to_user_id: ids.bo })
})

it('notices show of a post what stands there by now, and only where it is open', async () => {
  // An was told of a post in an earlier test, and that notice would stand in his list too.
  await server.db.delete(notices)
  const { data: id } = await publish({ link_user: [ids.an] })
  const say = (who: Who, group: 'square' | 'comment', pid: number) => server.as(who).call('square/Comment addData', { model: { square_id: id!, pid, group, content: '真美', images: [], link_user: [] } })
  // The inner call is An's comment on the post. Its id becomes the `pid` of Mei's answer, which
  // brings An the notice of a reply.
  await say('mei', 'comment', (await say('an', 'square', id!)).data!)
  await publish({ id: id!, title: '雾散了', images: ['/pictures/place/2.svg'] })
  const heard = async () => (await server.as('an').call('notify/Log getList', {})).data!.map(({ title, note, data_json }) => [title, note, data_json.images])
  // The newest stands first. The reminder's note is the title as it was changed, the reply's note
  // is the comment itself, and both carry the new picture.
  const both = [['回复了你的评论', '真美', ['/pictures/place/2.svg']], ['提醒你看这篇笔记', '雾散了', ['/pictures/place/2.svg']]]
  expect(await heard()).toEqual(both)

  await server.as('lin').call('friend/Black addData', { to_user_id: ids.an })
  // The count has to fall to 0 along with the list, or An would see a number with nothing behind
  // it.
  expect([await heard(), (await server.as('an').call('notify/Log getNotMsg', {})).data]).toEqual([[], 0])
  await server.as('lin').call('friend/Black removeData', { to_user_id: ids.an })
  // Both are back, so the block had held the notices back without deleting them.
  expect(await heard()).toEqual(both)
  // Sets the mark straight in the database. Unlike a block, which concerns two people, it closes
  // the post to An without anything between him and Lin.
  await server.db.update(posts).set({ hiddenAt: new Date() }).where(eq(posts.id, id!))
  expect(await heard()).toEqual([])
})

it('nobody fills the square alone', async () => {
  const sent = []
  // Sixty-one tries, numbered 0 to 60. A last success at index 59 means that the sixty-first was
  // refused.
  for (let i = 0; i < 61; i++)
    sent.push((await publish({ title: `${i}`, tag_list: ['刷屏'] }, 'bo')).code)
  expect(sent.lastIndexOf(1)).toBe(59)
  for (const who of ['an', 'mei', 'lin'] as const)
    await publish({ tag_list: ['日出', '湖'] }, who)
  // 日出 now has four posts by three people and 湖 three, against sixty with 刷屏 by Bo alone. Those
  // sixty still rank below the four, so a tag's place doesn't follow from its plain number of
  // posts.
  await publish({ tag_list: ['日出'] }, 'an')
  expect((await server.call('square/Tag getSendTag', {})).data!.map(({ name }) => name).slice(0, 3)).toEqual(['日出', '刷屏', '湖'])
})

it('a removed post is gone for everybody, with what was said about it', async () => {
  const { data: id } = await publish({ title: '只此一次', tag_list: ['限时'] })
  // Searches without naming a user, and by the tag, since the title doesn't contain 限时.
  const found = async () => (await server.call('square/Topic search', { search: '限时' })).data
  expect(await found()).toMatchObject([{ id }])
  expect((await server.call('tag/Search getList', { group: 'square' })).data).toContain('限时')
  // Mei's try has to come before Lin's, which leaves no post for her to be refused.
  expect(await server.as('mei').call('square/Publish deleteData', { id: id! })).toMatchObject({ code: 0 })
  expect(await server.as('lin').call('square/Publish deleteData', { id: id! })).toMatchObject({ code: 1 })
  expect([await found(), await server.call('square/Publish getInfo', { id: id! })]).toMatchObject([[], { code: 0, msg: '内容不存在' }])
})

it('a post that was taken down is there for its author alone, on his own lists', async () => {
  const { data: id } = await publish({ title: '广告', tag_list: ['加群'] }, 'mei')
  await server.db.update(posts).set({ hiddenAt: new Date() }).where(eq(posts.id, id!))
  // One argument serves all three calls: `user_id` says whose posts are listed, and `search` is
  // what to look for.
  const finds = async (who: Who, call: 'square/Publish getList' | 'square/Publish getUserList' | 'square/Topic search') =>
    (await server.as(who).call(call, { user_id: ids.mei, search: '广告' })).data!.length > 0
  expect([await finds('mei', 'square/Publish getList'), await finds('mei', 'square/Publish getUserList')]).toEqual([true, true])
  // The search leaves the post out even for Mei, who still has it on her own lists.
  expect([await finds('mei', 'square/Topic search'), await finds('lin', 'square/Publish getUserList')]).toEqual([false, false])
  expect((await server.call('square/Tag getSendTag', {})).data!.map(({ name }) => name)).not.toContain('加群')
})
