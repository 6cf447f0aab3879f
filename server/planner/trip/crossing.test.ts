/*
 * Checks the ways between places against the real tables: which vehicle crossing picks between
 * cities, how long the road between two sights is, and how findWay words a walk or a boat.
 */
import { expect, it } from 'vitest'
import { resolveCity } from '../../services/gazetteer/cities'
import { findSight } from '../days/habits'
import { ride } from '../days/travel'
import { crossing, home } from './crossing'
import { findWay } from './ways'

it.each([
  ['杭州', '上海', '高铁'],
  ['大连', '烟台', '船'],
  ['大连', '青岛', '飞机'],
  ['广州', '三亚', '飞机'],
  ['大理', '迪庆', '火车'],
  ['潮州', '汕头', '大巴'],
])('from %s to %s people take a %s', (from, to, by) => {
  // With no vehicle given, crossing tries a boat first and weighs road, rail and plane only where
  // there is none.
  const [one, other] = [from, to].map(name => home(resolveCity(name)!))
  expect(crossing(one!, other!).by).toBe(by)
  expect(crossing(other!, one!).by).toBe(by)
})

// The number is a bound in minutes that the ride must exceed: exactly 240 would fail.
it.each([
  ['阿坝 长坪沟', '阿坝 毕棚沟', 240],
  ['大理 双廊古镇', '大理 喜洲古镇', 50],
  ['伊犁 那拉提草原', '伊犁 唐布拉草原', 140],
  ['伊犁 那拉提草原', '克拉玛依 独山子大峡谷', 360],
])('no road leads straight from %s to %s', (from, to, least) => {
  // The one space parts city from sight, so neither name may contain another.
  const [one, other] = [from, to].map(place => findSight(...place.split(' ') as [string, string]))
  expect(ride(one!, other!)).toBeGreaterThan(least)
  expect(ride(other!, one!)).toBe(ride(one!, other!))
})

it.each([
  ['舟山 普陀山风景名胜区', '舟山 普济禅寺', /步行/],
  ['舟山 普陀山风景名胜区', '舟山 东极岛', /坐船.*沈家门码头上船/],
  ['舟山 东极岛', '舟山 定海古城', /坐船/],
  ['舟山 枸杞岛', '舟山 基湖沙滩', /坐船连到码头约1小时/],
])('from %s to %s', async (from, to, way) => {
  const [one, other] = [from, to].map(place => findSight(...place.split(' ') as [string, string]))
  expect((await findWay(one!, other!)).text).toMatch(way)
})
