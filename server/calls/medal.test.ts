/*
 * Tests medals from the outside, through the calls that the app makes: when they are given, what
 * counts towards them, and how a suggestion turns into one. Each test starts its own server, and
 * rows that the calls would make slowly or not at all are inserted straight into the database.
 * Medals are given during getNotSeeCount, so the tests ask for it before they look for a new
 * medal.
 */
import { expect, it } from 'vitest'
import { checkIns, places } from '../data/schema/place'
import { medalsCommand } from '../desk/commands/medals'
import { freshServer } from '../testing'

it('gives a medal once, with its experience, and tells of it until it was seen', async () => {
  const server = await freshServer()
  const lin = server.as('lin')
  const self = async () => (await lin.call('user/Info getUserIndexInfoSelf', {})).data!
  const ids = []
  // An id of -1 makes a new plan; the ids are kept for removing the plans later.
  for (const name of ['一', '二', '三'])
    ids.push((await lin.call('plan/Plan editPlan', { model: { id: -1, name, plan_json: { list: [], map: {} } } })).data!)
  // Read before any count was asked for, so the three plans have brought no medal yet and exp is
  // the starting value.
  const { medal_count, level_info: { exp } } = await self()
  expect(medal_count).toBe(0)

  // Two calls at once, as both could try to give the same medal.
  const counts = await Promise.all([lin.call('medal/User getNotSeeCount', {}), lin.call('medal/User getNotSeeCount', {})])
  expect(counts.map(({ data }) => data)).toEqual([1, 1])
  expect((await lin.call('medal/User getNotSeeList', {})).data).toMatchObject([{ name: '计划达人' }])
  // One medal and 30 points: giving it twice would show here as a count of 2 or as 60 points.
  expect(await self()).toMatchObject({ medal_count: 1, level_info: { exp: exp + 30 } })

  await lin.call('medal/User setSee', {})
  // Takes away what the medal was earned with, to show below that the medal itself stays.
  for (const plan_id of ids)
    await lin.call('plan/Plan removePlan', { plan_id })
  // Asking for the count checks for medals again, so this also shows that a seen medal doesn't
  // come back as new.
  expect((await lin.call('medal/User getNotSeeCount', {})).data).toBe(0)
  expect((await lin.call('user/Common getUserMedal', { user_id: (await self()).id })).data!.medal_list).toMatchObject([{ name: '计划达人' }])
})

it('counts plans that somebody wrote himself, and each place once', async () => {
  const server = await freshServer()
  const [lin, bear] = [server.as('lin'), server.as('bear')]
  // Bear's plan is open to everybody in both settings, because lin has to copy it.
  const plan_id = (await bear.call('plan/Plan editPlan', { model: { id: -1, name: '一', show_status: 'all', copy_group: 'all', plan_json: { list: [], map: {} } } })).data!
  const { id: userId } = (await lin.call('user/Info getUserIndexInfoSelf', {})).data!
  // Three plans, as many as earned the medal in the first test, but copied ones.
  for (let i = 0; i < 3; i++)
    expect(await lin.call('plan/Plan copyPlan', { plan_id })).toMatchObject({ code: 1 })
  await server.db.insert(places).values({ id: 1, name: '西湖', city: '杭州市', latitude: 30.2, longitude: 120.1 })
  // Ten visits to one place, a second apart: new Date(0), new Date(1000) and so on. They differ in
  // time alone.
  await server.db.insert(checkIns).values(Array.from({ length: 10 }, (_, i) => ({ userId, placeId: 1, score: 5, visitedAt: new Date(i * 1000) })))
  // Neither the copies nor the repeated visits may lead to a medal.
  expect((await lin.call('medal/User getNotSeeCount', {})).data).toBe(0)
})

it('lets a suggestion be changed while it waits', async () => {
  const lin = (await freshServer()).as('lin')
  // The const keeps the id's type at the empty literal rather than any string.
  const model = { id: '' as const, name: '追雾人', note: '看过三次雾', kyes: '雾', images: ['/static/images/logo.svg'] }
  const { data: id } = await lin.call('medal/Suggest editData', { model, key: 'a new medal' })
  // The same key again stands for a repeated sending; the single row expected at the end shows
  // that it added nothing.
  await lin.call('medal/Suggest editData', { model, key: 'a new medal' })
  // With the id set, the same call changes the suggestion.
  await lin.call('medal/Suggest editData', { model: { ...model, id: id!, name: '等雾人' } })
  // is_accept is 0 while the suggestion waits.
  expect((await lin.call('medal/Suggest getList', { page: 1, search: '' })).data).toEqual([{ ...model, id, name: '等雾人', is_accept: 0 }])
})

it('makes a medal of an accepted suggestion, for everybody who goes there', async () => {
  const server = await freshServer()
  const [lin, bear] = [server.as('lin'), server.as('bear')]
  // Runs the desk command directly on the test's database, with empty settings.
  const desk = (...words: string[]) => medalsCommand.run({ db: server.db, settings: {} as never }, ...words)
  const suggest = async (name: string) => (await lin.call('medal/Suggest editData', { model: { id: '', name, note: '去过西湖', kyes: '断桥', images: [] } })).data!
  const id = await suggest('湖边的人')
  // Has to exist before the suggestion is accepted, since the command is given the place by its
  // name.
  await server.db.insert(places).values({ id: 1, name: '西湖', city: '杭州市', latitude: 30.2, longitude: 120.1 })

  // There is no place called 南湖, so nothing is accepted and the suggestion goes on waiting.
  expect(await desk('accept', `${id}`, 'visits', '南湖')).toBeUndefined()
  // A kind of medal that the command doesn't know is turned down as well.
  expect(await desk('accept', `${id}`, 'naps', '5')).toBeUndefined()
  expect(await desk('accept', `${id}`, 'visits', '西湖')).toContain('is a medal now')
  // A suggestion can be decided once; a second acceptance just says so.
  expect(await desk('accept', `${id}`, 'visits', '5')).toContain('already')
  expect(await desk('refuse', `${await suggest('懒人')}`)).toContain('refused')
  // The later suggestion comes first: 2 is the refused one, 1 the accepted one.
  expect((await lin.call('medal/Suggest getList', { page: 1, search: '' })).data!.map(row => row.is_accept)).toEqual([2, 1])

  // Bear's id is needed because his visit is inserted without a call.
  const { id: userId } = (await bear.call('user/Info getUserIndexInfoSelf', {})).data!
  // Checked before the visit, so that the 1 below can come from nothing else.
  expect((await bear.call('medal/User getNotSeeCount', {})).data).toBe(0)
  await server.db.insert(checkIns).values({ userId, placeId: 1, score: 5 })
  expect((await bear.call('medal/User getNotSeeCount', {})).data).toBe(1)
  const [medal] = (await bear.call('medal/User getNotSeeList', {})).data!
  expect(medal).toMatchObject({ name: '湖边的人', is_get: true })
  const { nickname } = (await lin.call('user/Info getUserIndexInfoSelf', {})).data!
  // The medal names lin, who suggested it, although bear is the one who earned it.
  expect((await bear.call('medal/User getMedalInfo', { id: medal!.id })).data).toMatchObject({ add_user_info: { nickname }, add_exp: 20 })
})
