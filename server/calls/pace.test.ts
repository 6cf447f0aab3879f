/*
 * Checks three limits on what one person may write: times a minute for each kind, bytes an hour
 * for plans, and the room an author's stored plans may take. The tests don't send dozens of
 * requests or megabytes; they bring the user to the edge first, through a row in attempts, a call
 * to writesTooMuch or filler rows in plans, and then make the few calls that matter. In the first
 * two a second user writes afterwards, to show that the limit is personal.
 */
import type { TestServer } from '../testing'
import { blankValue, newDays } from '@contract/records/plan'
import { sql } from 'drizzle-orm'
import { beforeAll, expect, it } from 'vitest'
import { freshServer } from '../testing'
import { writesTooMuch } from './pace'

let server: TestServer
let [placeId, planId, meiId, linId] = [0, 0, 0, 0]

const place = (name: string) => ({ name, province_name: '浙江省', city_name: '杭州市', latitude: 30.3, longitude: 120.2, image: '' })
const idOf = async (who: string) => (await server.as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id

beforeAll(async () => {
  server = await freshServer()
  placeId = (await server.as('mei').call('map.Location locationToId', place('茶馆'))).data!.id
  // Open to everybody for reading and copying, since other users copy it in the tests below.
  planId = (await server.as('mei').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', show_status: 'all', copy_group: 'all' } })).data!
  meiId = await idOf('mei')
  linId = await idOf('lin')
})

type Lin = ReturnType<TestServer['as']>

/**
 * The kind must be the word that isTooFast puts into its key, and the number its limit for that
 * kind. 'plan' stands here twice because making and copying draw on the same count. Places and
 * tags get random names, so that a repeated write is a new one.
 */
const writings: [kind: string, most: number, write: (lin: Lin) => Promise<{ code: number, msg?: string }>][] = [
  ['plan', 60, lin => lin.call('plan/Plan editPlan', { model: { id: -1, name: '海边' } })],
  ['plan', 60, lin => lin.call('plan/Plan copyPlan', { plan_id: planId })],
  ['visit', 60, lin => lin.call('map.location.comment.Info addComment', { model: { location_id: placeId, score: 1, tag_list: [], content: '', images: [] } })],
  ['introduction', 60, lin => lin.call('map.location.Amend editData', { model: { location_id: placeId, content: '茶馆', id: '' } })],
  ['place', 60, lin => lin.call('map.Location locationToId', { ...place(String(Math.random())), latitude: 20 + 20 * Math.random() })],
  ['store', 60, lin => lin.call('store/Submit sendData', { model: { id: '', group_id: 2, name: '面馆', image: '/store/shop.jpg', note: '早上开门', more_images: '', rich_text_json: '', realname: '王山', phone: '', province_name: '福建省', city_name: '泉州市', area_name: '鲤城区', address: '西街1号', latitude: 24.9, longitude: 118.58, openhours: '', openweeks: [], specialty_ids: [] } })],
  ['tag', 60, lin => lin.call('city/Tag addTag', { code: '330100', name: String(Math.random()).slice(2, 12) })],
  ['feedback', 60, lin => lin.call('feedback/Log addData', { model: { group: '其他', content: '好', images: [], wechat: '', phone: '', qq: '' } })],
  ['task', 60, lin => lin.call('ai/Journey aiPlan', { content: '杭州两天' })],
  ['message', 300, lin => lin.call('chat/Msg addMsgToUser', { to_user_id: meiId, msg_type: 'msg', msg_json: { type: 'text', value: '早' } })],
]

it.each(writings)('takes a %s from one person up to %i times a minute', async (kind, most, write) => {
  // Writes the count under the key isTooFast builds, '<kind> by <id>'. It overwrites a row already
  // there, which the second 'plan' run needs, as it finds the row of the first.
  const tried = (count: number) => server.db.execute(sql`insert into attempts (key, count) values (${`${kind} by ${linId}`}, ${count}) on conflict (key) do update set count = ${count}`)
  // With 59 on the count the next write is the 60th and passes, and the one after it is refused.
  // For messages the count starts at 299.
  await tried(most - 1)
  expect(await write(server.as('lin'))).toMatchObject({ code: 1 })
  expect(await write(server.as('lin'))).toMatchObject({ code: 0, msg: expect.stringMatching(/请稍后再试$/) })
  expect(await write(server.as('hao'))).toMatchObject({ code: 1 })
})

it('whoever saves large plans without end is stopped before the disk is full of what stood there before', async () => {
  const save = (who: string) => server.as(who).call('plan/Plan editPlan', { model: { id: -1, name: '海边' } })
  expect(await save('wu')).toMatchObject({ code: 1 })
  // Exactly the limit for plans, which isn't over it yet, as the comparison is >. The bytes of the
  // plans themselves carry the user past it.
  const [wu, much] = [await idOf('wu'), 300 * 1024 * 1024]
  writesTooMuch(wu, much, 'plans')
  expect(await save('wu')).toMatchObject({ code: 0, msg: '发布得太快了，请稍后再试' })
  // Bytes sent as plans don't stop the same user from writing a tag.
  expect(await server.as('wu').call('city/Tag addTag', { code: '330100', name: '风大' })).toMatchObject({ code: 1 })
  expect(await save('hao')).toMatchObject({ code: 1 })
  // The next file's people may have the same ids.
  writesTooMuch(wu, -much, 'plans')
})

it('gives an author\'s plans a room of their own', async () => {
  const author = server.as('author')
  // '中' takes three bytes in UTF-8, so 1000 letters come to about 3000 bytes, and one letter more
  // or less changes the plan's size.
  const text = (letters: number) => ({ type: 'text' as const, temp_id: 'a', link: [], value: { ...blankValue('text'), value: '中'.repeat(letters) } })
  const days = (letters: number) => ({ list: newDays(1).map(day => ({ ...day, temp_id: 'a', componentList: [text(letters)] })), map: {} })
  const save = (id: number, letters: number) => author.call('plan/Plan editPlan', { model: { id, plan_json: days(letters) } })
  const id = (await save(-1, 1000)).data!
  // Adds twenty plans of 10,000,000 letters each for the same author, whose id is taken from the
  // plan just saved. The text is made inside the database, so none of it has to be sent.
  await server.db.execute(sql`insert into plans (user_id, content, day, item_count, place_count) select user_id, repeat('a', 10000000), 0, 0, 0 from plans, generate_series(1, 20) where id = ${id}`)

  const full = { code: 0, msg: '计划占用的空间已满，请先删除不需要的计划' }
  // In a full room a new plan is refused even with a single letter, as are a copy and a plan that
  // grows from 1000 letters to 1001. One that shrinks to 999, or gets just another name, is still
  // taken, so its author can go on working and make room.
  expect(await save(-1, 1)).toMatchObject(full)
  expect(await author.call('plan/Plan copyPlan', { plan_id: planId })).toMatchObject(full)
  expect(await save(id, 1001)).toMatchObject(full)
  expect(await save(id, 999)).toMatchObject({ code: 1 })
  expect(await author.call('plan/Plan editPlan', { model: { id, name: '新名字' } })).toMatchObject({ code: 1 })
  // Somebody else's larger version is refused for want of permission, not of room: he learns
  // nothing of how full the author's room is.
  expect(await server.as('lin').call('plan/Plan editPlan', { model: { id, plan_json: days(2000) } })).toMatchObject({ msg: '您没有权限修改该计划' })
})
