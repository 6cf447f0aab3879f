/*
 * Writes, changes and deletes diary posts through the calls and follows what they leave in the
 * diary, the expense book, the square and the chat. All tests share one server and, for the most
 * part, one plan. They depend on their order: the post of the first test is changed by later ones
 * until one deletes it, and bills left behind are counted further on. A test that adds posts of
 * its own to the square has to take them out again where later ones count or pick by position.
 */
import { eq } from 'drizzle-orm'
import { beforeAll, expect, it } from 'vitest'
import { addMember } from '../../data/plans/members'
import { diaryPosts } from '../../data/schema/diary'
import { posts } from '../../data/schema/post'
import { freshServer } from '../../testing'

let server: Awaited<ReturnType<typeof freshServer>>
let plan_id: number
/**
 * A function and not a value, since the server exists only once beforeAll has run.
 */
const author = () => server.as('author')

beforeAll(async () => {
  server = await freshServer()
  plan_id = (await author().call('plan/Plan editPlan', { model: { id: -1, name: '湖边', plan_json: { list: [], map: {} } } })).data!
})

/**
 * A whole new post, made afresh for each use so that tests can spread changes over it. It has
 * eleven pictures, more than the square takes, and a price typed as '84.', which must be read as
 * 84. The cast lets tests put a number there too.
 */
function model() {
  return {
    ...{ id: -1, plan_id, title: '', content: '三碗片儿川', images: Array.from({ length: 11 }, () => '/static/images/logo.svg') },
    ...{ to_square: true, to_bill: true, buy_price: '84.' as string | number, buy_name: '晚饭', group_icon: 'vuesax-linear-reserve', group_name: '美食' },
    ...{ province_name: '浙江省', city_name: '杭州市', area_name: '上城区', address: '面馆', address_name: '面馆', latitude: 30.2, longitude: 120.1, user_ing_time: 1_780_000_000 },
  }
}

/** All places in which a diary post leaves something. */
async function traces() {
  // The square is the one list not asked by plan, so posts from elsewhere would turn up in it.
  const [diary, book, square, chat] = [
    await author().call('plan/Comment getList', { plan_id }),
    await author().call('plan/bill/Log getLogList', { plan_id }),
    await author().call('square/Publish getList', {}),
    await author().call('chat/Log getPlanLog', { plan_id }),
  ]
  return { diary: diary.data!, book: book.data!, square: square.data!, chat: chat.data! }
}

it('stands once in diary, expense book, square and chat, however often it is sent', async () => {
  const key = 'a post of the evening'
  // The second sending has the same key but other words, as when somebody goes on writing before
  // the first answer arrives.
  const [first, second] = [await author().call('plan/Comment addData', { model: model(), key }), await author().call('plan/Comment addData', { model: { ...model(), title: '晚饭', content: '四碗' }, key })]
  // The same id comes back, so the second sending has changed the first post and made no other.
  // Its '四碗' is what stands in the diary.
  expect(second.data).toBe(first.data)
  const { diary, book, square, chat } = await traces()
  expect(diary).toMatchObject([{ id: first.data, content: '四碗', to_bill: 1, buy_price: 84, buy_name: '晚饭', group_name: '美食' }])
  expect(book).toMatchObject([{ price: 84, note: '晚饭', group_name: '美食', address_name: '面馆', pay_time: 1_780_000_000 }])
  expect(square).toMatchObject([{ title: '晚饭' }])
  // Of the eleven pictures the square keeps nine.
  expect(square[0]!.images).toHaveLength(9)
  expect((await author().call('square/Publish getInfo', { id: square[0]!.id })).data).toMatchObject({ link_plan_ids: [plan_id] })
  expect(chat).toHaveLength(1)
})

it('leaves the square when its writer thought better of it before he knew that it was sent', async () => {
  const key = 'a post for friends alone'
  const { square: before } = await traces()
  const { data: id } = await author().call('plan/Comment addData', { model: model(), key })
  // Under the same key, to_square: false takes back the post that the first sending put in the
  // square.
  await author().call('plan/Comment addData', { model: { ...model(), to_square: false }, key })
  expect((await traces()).square).toEqual(before)
  // Sending it once more for the square puts exactly one post there again.
  await author().call('plan/Comment addData', { model: model(), key })
  const { square } = await traces()
  expect(square).toHaveLength(before.length + 1)
  // Both must go, as deleting the diary post alone leaves the one in the square. The next tests
  // count on the first post standing alone.
  await author().call('square/Publish deleteData', { id: square[0]!.id })
  await author().call('plan/Comment deleteData', { id: id! })
})

it('changes its expense and leaves payer and sharers as the book has them', async () => {
  const { diary: [post], book: [bill] } = await traces()
  const { id, price, note, group_icon, group_name, pay_time } = bill!
  // Marks the expense as shared in the book, which the diary's model knows nothing of.
  await author().call('plan/bill/Log editData', { model: { id, plan_id, price, note, group_icon, group_name, pay_time, need_aa: 1 } })
  await author().call('plan/Comment addData', { model: { ...model(), id: post!.id, buy_price: 90 } })
  const { book, square } = await traces()
  // The bill keeps its id and its sharing, and the new price of 90 reaches the shared sum as well.
  // A new bill in its place would have lost need_aa.
  expect(book).toMatchObject([{ id, price: 90, need_aa: 1, aa_pay_price: 90 }])
  // The model says to_square: true again, yet a change puts no second post there.
  expect(square).toHaveLength(1)
})

it('is corrected in the square too, but for what was written anew there', async () => {
  const { data: id } = await author().call('plan/Comment addData', { model: { ...model(), title: '断桥残血' } })
  // The newest post comes first in the list, so this is the one just sent.
  const postId = (await traces()).square[0]!.id
  const shown = async () => (await author().call('square/Publish getInfo', { id: postId })).data!
  const change = (changes: object) => author().call('plan/Comment addData', { model: { id: id!, plan_id, ...changes } })
  await change({ title: '断桥残雪', address: '断桥', address_name: '断桥', latitude: 30.26 })
  expect(await shown()).toMatchObject({ title: '断桥残雪', content: '三碗片儿川', address_name: '断桥' })
  // Written straight into the table, so that the text in the square differs from the one in the
  // diary.
  await server.db.update(posts).set({ content: '给大家看的' }).where(eq(posts.id, postId))
  await change({ title: '断桥', content: '四碗' })
  // It is decided field by field: the title was still the same in both and follows, the content
  // was not and stays.
  expect(await shown()).toMatchObject({ title: '断桥', content: '给大家看的' })
  await author().call('square/Publish deleteData', { id: postId })
  // With its post in the square deleted, the diary post can still be changed.
  expect(await change({ title: '雪' })).toMatchObject({ code: 1 })
  await author().call('plan/Comment deleteData', { id: id! })
})

it('tells the square nothing of a private plan, not even its name', async () => {
  const { data: secret } = await author().call('plan/Plan editPlan', { model: { id: -1, name: '妈妈的生日惊喜', show_status: 'self', plan_json: { list: [], map: {} } } })
  // The addresses are emptied, so the post has neither a title nor a place to be called by.
  const { data: id } = await author().call('plan/Comment addData', { model: { ...model(), plan_id: secret!, address: '', address_name: '' } })
  // Read without signing in, as any visitor of the square would see it.
  const shown = async () => (await server.call('square/Topic getRecommend', {})).data![0]!
  const titles = [(await shown()).title]
  // Gives a title and takes it away again, since a change could let the plan's name slip in just
  // as a new post could.
  for (const title of ['海边', '']) {
    await author().call('plan/Comment addData', { model: { id: id!, plan_id: secret!, title, to_square: true } })
    titles.push((await shown()).title)
  }
  await author().call('square/Publish deleteData', { id: (await shown()).id })
  expect(titles).toEqual(['记录此刻', '海边', '记录此刻'])
})

it('leaves as it is what a change doesn\'t speak of, its expense above all', async () => {
  const { diary: [post], book: [bill] } = await traces()
  // Price, place and time are changed in the book alone, so each now differs from what the post
  // was sent with.
  await author().call('plan/bill/Log editData', { model: { id: bill!.id, plan_id, price: 70, address_name: '店里', pay_time: 1_780_000_600 } })
  await author().call('plan/Comment addData', { model: { id: post!.id, plan_id, content: '五碗' } })
  const after = await traces()
  // The diary shows 70, the price in the book, while its place is still its own.
  expect(after.diary).toMatchObject([{ title: post!.title, content: '五碗', images: post!.images, address_name: '面馆', buy_price: 70 }])
  expect(after.book).toMatchObject([{ price: 70, address_name: '店里', pay_time: 1_780_000_600 }])
  await author().call('plan/Comment addData', { model: { id: post!.id, plan_id, buy_price: 75 } })
  // Only the price was spoken of, so note and place stay as the book has them.
  expect((await traces()).book).toMatchObject([{ price: 75, note: bill!.note, address_name: '店里' }])
  // A friend has taken it out.
  await author().call('plan/bill/Log removeLog', { id: bill!.id })
  // Even a new time, which would move the expense, doesn't bring back one that was taken out.
  await author().call('plan/Comment addData', { model: { id: post!.id, plan_id, content: '六碗', user_ing_time: 1_780_000_060 } })
  expect((await traces()).book).toEqual([])
  // The whole model names its expense again and so restores it for the tests that follow.
  await author().call('plan/Comment addData', { model: { ...model(), id: post!.id } })
})

it('tells in the book the hour that the writer\'s clock showed, also after he has travelled on', async () => {
  const paid = async () => (await traces()).book.map(({ pay_time }) => pay_time)
  const { diary: [post] } = await traces()
  const { id, user_ing_time: at } = post!
  // Tokyo is 540 minutes ahead of UTC. The book counts by a clock at 480, so an hour shown in
  // Tokyo is stored (540 − 480) × 60 = 3600 seconds later.
  const inTokyo = { ...model(), id, user_ing_time: at + 60, offset: 540 }
  await author().call('plan/Comment addData', { model: inTokyo })
  expect(await paid()).toEqual([at + 60 + 3600])
  await author().call('plan/Comment addData', { model: { ...inTokyo, title: '夜里', offset: -300 } })
  // The time itself is unchanged, so the new offset of -300 moves nothing: the expense keeps the
  // hour shown when it was paid.
  expect(await paid()).toEqual([at + 60 + 3600])
  // Without an offset the time goes into the book as it is, and the model's time is the one that
  // the post began with.
  await author().call('plan/Comment addData', { model: { ...model(), id } })
  expect(await paid()).toEqual([at])
})

it.each([{ to_bill: false }, { buy_price: '' }, { buy_price: '0.00' }])('has no expense with %o', async (without) => {
  const { diary: [post] } = await traces()
  // Puts the expense back first, because the row before has removed it. Otherwise the book would
  // be empty for the wrong reason.
  await author().call('plan/Comment addData', { model: { ...model(), id: post!.id } })
  expect((await traces()).book).toHaveLength(1)
  expect(await author().call('plan/Comment addData', { model: { ...model(), id: post!.id, ...without } })).toMatchObject({ code: 1 })
  const { diary, book } = await traces()
  // No bill is left in any of the three cases, and the diary shows '' as its price, not 0.
  expect([book, diary[0]!.buy_price]).toEqual([[], ''])
})

it('leaves the square its post when it goes, and stays its writer\'s', async () => {
  const { diary: [post] } = await traces()
  // The stranger names a plan in which he is a member, so the check on expenses lets him through
  // and he is refused because the post isn't his.
  const { data: other } = await server.as('stranger').call('plan/Plan editPlan', { model: { id: -1, name: '别处', plan_json: { list: [], map: {} } } })
  expect(await server.as('stranger').call('plan/Comment addData', { model: { ...model(), id: post!.id, plan_id: other! } })).toMatchObject({ code: 0 })
  // The first answer got lost.
  for (const key of ['one-removal', 'one-removal'])
    expect(await author().call('plan/Comment deleteData', { id: post!.id, key })).toMatchObject({ code: 1 })
  const { diary, square, chat } = await traces()
  // The removal takes the post out of the diary and the chat, but what was published in the square
  // stays.
  expect([diary.length, square.length, chat.length]).toEqual([0, 1, 0])
})

it('stays its writer\'s when he has left the plan, and its expense the others\'', async () => {
  const { data: guest } = await server.as('guest').call('user/Info getUserIndexInfoSelf', {})
  await addMember(server.db, plan_id, guest!.id)
  const { data: id } = await server.as('guest').call('plan/Comment addData', { model: { ...model(), to_square: false } })
  await author().call('plan/Friend removeUser', { plan_id, add_user_id: guest!.id })
  // Now the guest is neither a member nor one to whom the plan is open, so he can reach the post
  // only as its writer.
  await author().call('plan/Plan editPlan', { model: { id: plan_id, show_status: 'self' } })
  const change = (changes: object) => server.as('guest').call('plan/Comment addData', { model: { id: id!, plan_id, ...changes } })
  // His text he may change, which gives 1. The price belongs to the book of the travellers, so
  // that change gives 0.
  expect([(await change({ content: '两碗' })).code, (await change({ buy_price: 1 })).code]).toEqual([1, 0])
  expect((await server.as('guest').call('plan/Comment getInfo', { id: id! })).data).toMatchObject({ content: '两碗', buy_price: 84 })
  expect(await server.as('guest').call('plan/Comment deleteData', { id: id! })).toMatchObject({ code: 1 })
  const { diary, book } = await traces()
  // The guest's bill outlives his post, and the next test starts with it in the book.
  expect([diary.length, book.length]).toEqual([0, 1])
})

it('leaves in the book what others share of its expense', async () => {
  const { data: friend } = await server.as('friend').call('user/Info getUserIndexInfoSelf', {})
  await addMember(server.db, plan_id, friend!.id)
  const { book: before } = await traces()
  // The first round has a bill that nobody shares, which goes with its post; the second a shared
  // one, which stays. So need_aa is also the number of bills left over.
  for (const need_aa of [0, 1] as const) {
    const { data: id } = await author().call('plan/Comment addData', { model: { ...model(), to_square: false } })
    // The newest bill comes first, so this is the one of the post just written.
    await author().call('plan/bill/Log editData', { model: { id: (await traces()).book[0]!.id, plan_id, need_aa } })
    expect(await author().call('plan/Comment deleteData', { id: id! })).toMatchObject({ code: 1 })
    expect((await traces()).book).toHaveLength(before.length + need_aa)
  }
  // Whoever tells his readers no more what it cost is owed his money all the same.
  const { data: id } = await author().call('plan/Comment addData', { model: { ...model(), to_square: false } })
  await author().call('plan/bill/Log editData', { model: { id: (await traces()).book[0]!.id, plan_id, need_aa: 1 } })
  expect(await author().call('plan/Comment addData', { model: { id: id!, plan_id, to_bill: false } })).toMatchObject({ code: 1 })
  const { book, diary: [told] } = await traces()
  // Two more than at the start: the shared bill left by the loop and this one, which to_bill:
  // false hides from the diary but doesn't remove.
  expect([book.length, told!.to_bill]).toEqual([before.length + 2, 0])
  // Two shared bills of 84 make 168, and the friend's half of that is 84.
  expect((await server.as('friend').call('plan/bill/Ainfo getPlanAAInfo', { plan_id })).data).toMatchObject({ notPayMonet: 84 })
})

it('takes no endless address for a picture, but keeps one that it has', async () => {
  // Well over the 300 characters that the handler allows for an address.
  const long = `/pictures/scene/${'a'.repeat(500)}.svg`
  expect(await author().call('plan/Comment addData', { model: { ...model(), images: [long] } })).toMatchObject({ code: 0 })
  const { data: id } = await author().call('plan/Comment addData', { model: model() })
  // Set in the table directly, as the call has just refused such an address.
  await server.db.update(diaryPosts).set({ images: [long] }).where(eq(diaryPosts.id, id!))
  // The same address passes now, because the post being changed has it already.
  expect(await author().call('plan/Comment addData', { model: { ...model(), id: id!, images: [long] } })).toMatchObject({ code: 1 })
})
