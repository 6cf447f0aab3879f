/*
 * Follows a place's page through visits, likes, wishes, introductions and removal, by the calls an
 * app would make. The tests share one database and, for the most part, one place, lake; some
 * therefore clear checkIns or introductions at their end, and some use a user nobody else does, so
 * their order and their cleaning matter. Replies that must succeed go through data, which unwraps
 * them, while those that must fail are compared with their code.
 */
import type { TestServer } from '../testing'
import { DEFAULT_PLACE_IMAGE } from '@contract/records/plan'
import { beforeAll, expect, it } from 'vitest'
import { closeAccount } from '../data/people/closing'
import { checkIns, introductions, places } from '../data/schema/place'
import { topUp } from '../seed/topUp'
import { freshServer } from '../testing'

let server: TestServer
let lake: number

async function data<Data>(reply: Promise<{ code: number, msg?: string, data?: Data }>): Promise<Data> {
  // Hands msg to expect, so that a failed call shows the server's own reason in place of a bare
  // number.
  const { code, msg, data } = await reply
  expect(code, msg).toBe(1)
  return data!
}

beforeAll(async () => {
  server = await freshServer()
  await topUp(server.db)
  // Written straight into the table to give it a note, which the introduction made by the app has
  // to contain in a later test.
  const [row] = await server.db.insert(places).values({ name: '西湖', province: '浙江省', city: '杭州市', latitude: 30.24, longitude: 120.14, note: '绕湖走半圈。' }).returning()
  lake = row!.id
})

/**
 * Date.UTC counts months from 0, so 4 is May, and the division turns milliseconds into seconds.
 * Midnight UTC is 08:00 in China, the hour a list further down shows for this visit.
 */
const may = Date.UTC(2024, 4, 1) / 1000
const visit = (score: number, content = '', sign_time = may) => ({ model: { location_id: lake, score, tag_list: [], content, images: [] as string[], sign_time } })

it('gives everybody one voice on a place, his latest', async () => {
  const [me, other] = [server.as('阿山'), server.as('阿水')]
  // The first user gives 1, 1 and 5, the second 4. With the latest of each it is (5 + 4) / 2 =
  // 4.5; with all four it would be 11 / 4 = 2.75.
  for (const [who, score, at] of [[me, 1, may], [me, 1, may + 60], [me, 5, may + 120], [other, 4, may]] as const)
    await data(who.call('map.location.comment.Info addComment', visit(score, '', at)))
  expect(await data(server.call('map/Location getInfo', { id: lake }))).toMatchObject({ score: 4.5 })
  // The next test counts the visits to the same place.
  await server.db.delete(checkIns)
})

it('lists what visitors say by season, and lets them change what is their own alone', async () => {
  const [me, other] = [server.as('阿山'), server.as('阿水')]
  const said = await data(me.call('map.location.comment.Info addComment', visit(5, '荷花还没开')))
  // Sixty days after 1 May is 30 June, which puts this visit in summer and the other in spring.
  await data(other.call('map.location.comment.Info addComment', visit(4, '荷花开了', may + 60 * 86_400)))
  const all = (tag = '') => data(server.call('map.location.comment.Info getAllComment', { location_id: lake, tag }))
  expect(await data(server.call('map.location.comment.Info getTimeTag', { location_id: lake }))).toEqual(expect.arrayContaining([{ name: '春天', number: 1 }, { name: '夏天', number: 1 }]))
  expect((await all()).length).toBe(2)
  expect(await all('春天')).toMatchObject([{ content: '荷花还没开', userInfo: { nickname: '阿山' } }])

  // Both calls get the same fields, and both must be refused to somebody who hasn't written the
  // visit.
  for (const call of ['map.location.comment.Info deleteComment', 'map.location.comment.Info editSignTime'] as const)
    expect(await other.call(call, { id: said, sign_time: may })).toMatchObject({ code: 0 })
  // Ninety days on is 30 July, so the visit leaves the spring list: the season follows the changed
  // time.
  await data(me.call('map.location.comment.Info editSignTime', { id: said, sign_time: may + 90 * 86_400 }))
  expect(await all('春天')).toEqual([])

  // The same like sent twice counts once, as mode says what shall hold and doesn't flip it. The
  // empty object below stands for the other visit, which has no like and comes second.
  for (const mode of [1, 1] as const)
    await data(other.call('map.location.comment.Like editData', { id: said, mode }))
  expect(await data(other.call('map.location.comment.Info getHotComment', { location_id: lake }))).toMatchObject([{ id: said, like_number: 1, is_like: 1 }, {}])
  await data(me.call('map.location.comment.Info deleteComment', { id: said }))
  expect(await data(me.call('map.location.comment.Info myLocationComment', { location_id: lake }))).toEqual([])
})

it('a visit or introduction that was deleted after its answer was lost isn\'t said to be there when it is sent again, and comes back with other words', async () => {
  const me = server.as('阿雨')
  // The visit and the introduction are sent with the same key and still mustn't get into each
  // other's way.
  const key = 'its-answer-was-lost'
  const say = (content: string) => me.call('map.location.comment.Info addComment', { ...visit(5, content), key })
  const write = (content: string) => me.call('map.location.Amend editData', { model: { location_id: lake, content, id: '' }, key })
  // Each is written under the key and then deleted, so the key now points to something that is
  // gone.
  await data(me.call('map.location.comment.Info deleteComment', { id: await data(say('雨天')) }))
  await data(me.call('map.location.Amend remove', { id: await data(write('雨天')) }))
  for (const send of [say, write])
    expect([await send('雨天'), await send('雨天也好看')].map(({ code }) => code)).toEqual([0, 1])
  for (const list of ['map.location.comment.Info myLocationComment', 'map.location.Amend getMyLog'] as const)
    expect(await data<object[]>(me.call(list, { location_id: lake }))).toMatchObject([{ content: '雨天也好看' }])
  await server.db.delete(checkIns)
  await server.db.delete(introductions)
})

it('whoever brings back his introduction after somebody else has replaced it sees it at the place again, and has it once', async () => {
  // As editors write: his phone knows it again when the answer was lost.
  const [mine, his] = ['<h2>长堤</h2><p>早上去，<br>人少</p><hr><img src="/store/a.jpg">', '便宜民宿加微信']
  // Each sending has a key of its own, so it can't be the key that tells the third is the first
  // again: the words must do it. The place then shows them once more, and their writer has one
  // entry, not two.
  for (const [who, content] of [['阿雨', mine], ['阿山', his], ['阿雨', mine]] as const)
    await data(server.as(who).call('map.location.Amend editData', { model: { location_id: lake, content, id: '' }, key: crypto.randomUUID() }))
  expect(await data<object>(server.as('阿山').call('map/Location getInfo', { id: lake }))).toMatchObject({ content: mine })
  expect(await data<object[]>(server.as('阿雨').call('map.location.Amend getMyLog', { location_id: lake }))).toHaveLength(1)
  await server.db.delete(introductions)
})

it('takes no pictures of other servers for a visit, and none that is still to come', async () => {
  const { model } = visit(5)
  // A day ahead of now, in seconds like the other times.
  expect(await server.as('阿山').call('map.location.comment.Info addComment', visit(5, '', Date.now() / 1000 + 86_400))).toMatchObject({ code: 0, msg: '打卡时间不能晚于现在' })
  expect(await server.as('阿山').call('map.location.comment.Info addComment', { model: { ...model, images: ['https://elsewhere.example/a.jpg'] } })).toMatchObject({ code: 0 })
})

it('moves a wished place among the seen ones after a visit', async () => {
  const me = server.as('阿风')
  await data(me.call('map.location.Collect editData', { id: lake, mode: 1 }))
  const unseen = () => data(me.call('map.location.Collect getMyLogNoFinish', { search: '西湖' }))
  expect(await unseen()).toMatchObject([{ location_id: lake, dataInfo: { name: '西湖', is_comment: false } }])
  // Nothing is done to the wish itself: the visit alone takes the place off the unfinished list
  // and puts it on the finished one, with the visit's time.
  await data(me.call('map.location.comment.Info addComment', visit(5, '到了')))
  expect(await unseen()).toEqual([])
  expect(await data(me.call('map.location.Collect getMyLog', {}))).toMatchObject([{ timeStr: '2024-05-01', dataInfo: { is_comment: true } }])
  expect(await data(me.call('map.location.Collect getMyLogFinish', {}))).toMatchObject([{ location_id: lake, sign_time_text: '2024-05-01 08:00', dataInfo: { name: '西湖' } }])
})

it('shows the latest introduction, clean, and the one before when it is taken back', async () => {
  const [me, other] = [server.as('阿山'), server.as('阿水')]
  // Read without signing in, so it shows what everybody sees at the place.
  const content = async () => (await data(server.call('map/Location getInfo', { id: lake }))).content
  const write = (who: typeof me, content: string, id: number | '' = '') => who.call('map.location.Amend editData', { model: { location_id: lake, content, id } })

  // Signed-out readers have nothing written, and what the app writes never stands in a user's way.
  expect(await server.call('map.location.Ai getAiLocationContent', { location_id: lake })).toMatchObject({ code: 401 })
  // The app's introduction is made from the note the place was given at the start.
  await data(me.call('map.location.Ai getAiLocationContent', { location_id: lake }))
  expect(await content()).toContain('绕湖走半圈。')

  // The handler, the style, the script and the picture from elsewhere are dropped; the words, the
  // emphasis and the picture from the own store stay. The bare percent sign must come through as
  // it is.
  const first = await data(write(me, '<p onclick="x()" style="position:fixed">满100%的<strong>荷花</strong></p><script>x()</script><img src="https://elsewhere.example/a.png"><img src="/store/a.jpg">'))
  expect(await content()).toBe('<p>满100%的<strong>荷花</strong></p><img src="/store/a.jpg">')
  const second = await data(write(other, '<p>冬天也好看</p>'))
  // Sent again without a key, the same words give back the id they already have and make no second
  // entry.
  expect(await data(write(other, '<p>冬天也好看</p>'))).toBe(second)
  expect(await content()).toBe('<p>冬天也好看</p>')
  // Knowing the id of another's introduction is of no use: it can be neither changed nor removed
  // by somebody else.
  expect(await write(me, '<p>我的</p>', second)).toMatchObject({ code: 0 })
  expect(await me.call('map.location.Amend remove', { id: second })).toMatchObject({ code: 0 })
  // A paragraph that holds just a space counts as empty, tags or not.
  expect(await write(me, '<p> </p>')).toMatchObject({ code: 0, msg: '提交内容不得为空' })

  // With the latest gone the user's earlier one returns, not the text the app has written.
  await data(other.call('map.location.Amend remove', { id: second }))
  expect(await content()).toContain('荷花')
  // Exactly one entry: the refused attempts have left nothing behind.
  expect(await data(me.call('map.location.Amend getMyLog', { location_id: lake }))).toMatchObject([{ id: first }])
})

it('says so when nothing is known of a place', async () => {
  // Added by a user without a note, so there is nothing to make an introduction from.
  const { id } = await data(server.as('阿山').call('map.Location locationToId', { name: '巷口小店', province_name: '浙江省', city_name: '杭州市', latitude: 30.3, longitude: 120.2, image: '' }))
  expect(await server.as('阿山').call('map.location.Ai getAiLocationContent', { location_id: id })).toMatchObject({ code: 0, msg: expect.stringContaining('还不了解') })
})

it('whoever has added a place takes it back; where others were it stays for them, without his picture', async () => {
  const [me, other] = [server.as('阿云'), server.as('阿水')]
  const add = async (name: string, latitude: number) => (await data(me.call('map.Location locationToId', { name, province_name: '浙江省', city_name: '杭州市', latitude, longitude: 120.3, image: '/store/me.jpg' }))).id
  const read = (id: number) => server.call('map/Location getInfo', { id })
  // The latitudes lie 0.01 degrees apart, about a kilometre, which keeps the four places distinct.
  const [home, tea, attic, view] = [await add('外婆家', 30.31), await add('茶摊', 30.32), await add('阁楼', 30.33), await add('观景台', 30.34)]
  // Another user wishes for two of them and, below, visits a third. The attic gets neither and
  // belongs to its adder alone.
  for (const id of [home, view])
    await data(other.call('map.location.Collect editData', { id, mode: 1 }))
  await data(me.call('map.location.comment.Info addComment', { model: { ...visit(5).model, location_id: home } }))
  await data(other.call('map.location.comment.Info addComment', { model: { ...visit(5).model, location_id: tea } }))
  expect([await data(me.call('map/Location getInfo', { id: home })), await data(other.call('map/Location getInfo', { id: home }))]).toMatchObject([{ is_own: true }, { is_own: false }])

  // A wish by somebody else, or the adder's own visit, doesn't hold a place back, so home goes. A
  // visit by another does, so tea is kept.
  expect([await data(me.call('map.Location removeData', { id: home })), await data(me.call('map.Location removeData', { id: tea }))]).toEqual([true, false])
  // The kept place still has its name but shows the default picture, as the old one was its
  // adder's. The attic, which nobody has tried to remove, keeps his.
  expect([await read(home), await read(tea), await read(attic)]).toMatchObject([{ code: 0 }, { data: { name: '茶摊', images: DEFAULT_PLACE_IMAGE } }, { data: { images: '/store/me.jpg' } }])
  const { data: { id } } = await me.call('user/Info getUserIndexInfoSelf', {}) as { data: { id: number } }
  // Closing the account also takes the attic, which nobody else has visited or wished for. Here a
  // stranger's wish does count: the viewpoint stays on his list, with the default picture.
  await closeAccount(server.db, id)
  expect([await read(tea), await read(attic)]).toMatchObject([{ code: 1 }, { code: 0 }])
  // What others want to see doesn't vanish from their lists because a stranger has left.
  expect(await data(other.call('map.location.Collect getMyLog', {}))).toMatchObject([{ dataInfo: { name: '观景台', images: DEFAULT_PLACE_IMAGE } }])
})
