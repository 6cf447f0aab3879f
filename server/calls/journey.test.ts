/*
 * Checks how flights and trains are stored, listed, ordered and refused, and how a ticket's text
 * is read, all on one fresh server. The tests that read lists each use a person of their own, so
 * their records don't mix. Most records are variations of one complete flight, with times in
 * seconds counted from a `now` taken once at load.
 */
import type { TestServer } from '../testing'
import { blankTravelRecord } from '@contract/records/journey'
import { beforeAll, expect, it } from 'vitest'
import { freshServer } from '../testing'

let server: TestServer
beforeAll(async () => void (server = await freshServer()))

const now = Math.floor(Date.now() / 1000)
/**
 * It leaves in 90,030 seconds, which is one day, one hour and 30 seconds. The 30 seconds are
 * slack, so that the wait still reads 1天1时0分 when the test runs a little later. The 9000 seconds
 * of flight are the 2时30分.
 */
const flight = {
  ...blankTravelRecord(),
  ...{ flight_number: 'MF813', start_name: '高崎机场', start_latitude: 24.54, start_longitude: 118.13, end_name: '首都机场', end_latitude: 40.08, end_longitude: 116.6 },
  ...{ start_time: now + 90_030, end_time: now + 90_030 + 9000, price: '680.5' },
}

it('keeps flights and trains, and counts those that lie ahead', async () => {
  const lin = server.as('lin')
  const { data: id } = await lin.call('journey/Traffic editData', { model: flight, key: 'sent-twice' })
  expect((await lin.call('journey/Traffic editData', { model: flight, key: 'sent-twice' })).data).toBe(id)
  // It has left already, and its end lies before its start, so the list can give neither a
  // duration nor a time to wait.
  const past = { ...flight, group: 'railway' as const, start_time: now - 7200, end_time: now - 8000, price: '' }
  await lin.call('journey/Traffic editData', { model: past })

  expect((await lin.call('journey/Traffic getList', {})).data).toMatchObject([
    { id, price: 680.5, ingTime: '2时30分', goIngTime: '1天1时0分', startTimeStr: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d$/) },
    { group: 'railway', price: '', ingTime: '', goIngTime: 0 },
  ])
  expect((await lin.call('journey/Traffic getList', { group: 'railway' })).data).toHaveLength(1)
  expect((await lin.call('journey/Traffic getNotGoCount', {})).data).toBe(1)

  // What isn't sent stays.
  await lin.call('journey/Traffic editData', { model: { id: id!, seat: '39D' } })
  // Compares the whole record: only the seat has changed, and the price that was sent as text
  // comes back as a number.
  expect((await lin.call('journey/Traffic getInfo', { id: id! })).data).toEqual({ ...flight, id, seat: '39D', price: 680.5 })
})

it('what was deleted after its answer was lost isn\'t said to be there when it is sent again', async () => {
  const add = (seat: string) => server.as('an').call('journey/Traffic editData', { model: { ...flight, seat }, key: 'its-answer-was-lost' })
  await server.as('an').call('journey/Traffic removeData', { id: (await add('12A')).data! })
  // Both use the key of the deleted record. The same content again is refused, since it was stored
  // once and is gone; changed content counts as a new record.
  expect([await add('12A'), await add('12B')].map(({ code }) => code)).toEqual([0, 1])
  expect((await server.as('an').call('journey/Traffic getList', {})).data).toMatchObject([{ seat: '12B' }])
})

it('the next journey comes first, the one under way before it, and what is over last', async () => {
  const mei = server.as('mei')
  const hour = 3600
  // Start and end are in hours from now. The one over the date line ends before it starts, as
  // local clocks can show, and must still count as lying ahead.
  for (const [name, start, end] of [['in 20 days', 480, 482], ['last week', -168, -160], ['tomorrow', 20, 24], ['yesterday', -24, -20], ['now', -1, 2], ['over the date line', 30, 26]] as const)
    await mei.call('journey/Traffic editData', { model: { ...flight, flight_number: name, start_time: now + start * hour, end_time: now + end * hour } })
  // The request may bring its own clock, so the order can be asked for as of another moment.
  const order = async (clock?: number) => (await mei.call('journey/Traffic getList', { now: clock })).data?.map(({ flight_number }) => flight_number)
  // What lies ahead is sorted by the nearest start, what is over by the latest: 20, 30 and 480
  // hours, then -24 and -168.
  expect(await order()).toEqual(['now', 'tomorrow', 'over the date line', 'in 20 days', 'yesterday', 'last week'])
  // 21 hours ago the journey from -24 to -20 was under way, so it leads the list.
  expect((await order(now - 21 * hour))?.[0]).toBe('yesterday')
})

// Each row is the expected message and the fields that spoil a good flight. An empty latitude asks
// for a place to be chosen, while one that isn't sent makes the new record incomplete.
it.each([
  ['请选择起始位置', { start_latitude: '' }],
  ['请选择到达时间', { end_time: '' }],
  ['请输入正确的金额', { price: '1.2.3' }],
  ['请重新上传图片', { images: ['https://elsewhere.example/ticket.jpg'] }],
  ['内容不完整，请检查后重试', { start_latitude: undefined }],
] as const)('refuses a record with %s', async (msg, lacking) => {
  expect(await server.as('lin').call('journey/Traffic editData', { model: { ...flight, ...lacking } as typeof flight })).toMatchObject({ code: 0, msg })
})

it('a ticket\'s text tells where its stations lie; other texts are no tickets', async () => {
  const read = async (content: string) => (await server.as('lin').call('ai/Journey getTicketInfoFromText', { content })).data
  // The text holds only station names, so city and position have to be looked up. closeTo with one
  // digit allows a latitude less than 0.05 away.
  expect(await read('5月1日 G7349 杭州东-晋江 19:32开')).toMatchObject({ 类型: '动车', 出发车站位置: { city: '杭州市', latitude: expect.closeTo(30.29, 1) }, 到达车站: '晋江站' })
  expect(await read('今天天气真好')).toEqual({})
})
