import type { ProposalItem, ProposedPlace } from '@contract/records/proposal'
import { expect, it } from 'vitest'
import { planTrip } from './index'

const plan = (wish: string) => planTrip(wish, new Date('2026-07-10T04:00:00Z'))
const placesOf = (items: ProposalItem[]) => items.filter((item): item is ProposedPlace => item.type === 'location')

it.each([
  ['九寨沟三天', /住九寨千古情/],
  ['涠洲岛三天', /住石螺口海滩/],
  ['老牛湾两天', /住老牛湾/],
])('%s: sleeps beside the place, and not in the next large town', async (wish, night) => {
  expect(JSON.stringify((await plan(wish)).journey[0])).toMatch(night)
})

it.each([
  ['黄山两天，想看日出', '黄山风景区光明顶', /晚上住山上/],
  ['周末爬泰山看日出', '日观峰', /晚上住山上/],
  ['青海湖两天，想看日出', '黑马河', /晚上住黑马河/],
])('%s: sleeps where the sun is seen to rise, and is there in time', async (wish, place, night) => {
  const { journey, note } = await plan(wish)
  expect(JSON.stringify(journey[0])).toMatch(night)
  expect(placesOf(journey[1]!)[0]).toMatchObject({ name: place, note: expect.stringMatching(/^0[45]:/) })
  expect(note).toContain('第2天清早看日出')
})

it('claims no sunrise that nobody sees', async () => {
  expect((await plan('黄山两天，下午4点到，想看日出')).note).toContain('日出没有排进去')
})

it('begins and ends a day trip at the station, with the place that was asked for first', async () => {
  const { journey: [day] } = await plan('平遥古城一日游')
  expect(placesOf(day!)[0]).toMatchObject({ name: '平遥古城', note: expect.stringContaining('从平遥古城站') })
  expect(JSON.stringify(day)).toMatch(/返程：从.*去平遥古城站/)
})

it.each([
  ['桂林阳朔五天，不想换酒店', 1, '一直住阳朔'],
  ['大理丽江五天，不想换酒店', 2, '中间要换1次住处'],
])('%s: keeps one bed where it can, and says so where not', async (wish, beds, note) => {
  const trip = await plan(wish)
  expect(JSON.stringify(trip.journey).match(/(?:晚上|。)住/g)).toHaveLength(beds)
  expect(trip.note).toContain(note)
})
