/*
 * Runs whole wishes through `readWish` and checks which cities are aimed at, in what order, and
 * which city is only the starting point.
 */
import { expect, it } from 'vitest'
import { readWish } from './index'

const april = new Date('2027-04-14T04:00:00Z')

it.each([
  ['海口落地，三亚飞走，中间五天', '海口市 三亚市'],
  ['机票买的是飞成都、从重庆回，五天', '成都市 重庆市'],
  ['从大理一路玩到丽江，五天', '大理白族自治州 丽江市'],
  ['我们飞长沙，玩完从张家界直接回北京，5天', '长沙市 张家界市', '北京市'],
  ['飞昆明玩四天，从昆明回上海', '昆明市', '上海市'],
  ['从上海出发，飞成都玩三天再回上海', '成都市', '上海市'],
  ['目的地 青岛 出发地 济南 时间 两天', '青岛市', '济南市'],
  ['早饭在哈尔滨吃，午饭昆明，都在明天', '哈尔滨市 昆明市'],
  ['妈：丽江。爸：大理。我：别吵了，各两天，先听妈的', '丽江市 大理白族自治州'],
])('what is seen on the way, and where somebody only starts: %s', (text, cities, home = '') => {
  // An aim that is no city leaves a blank in the joined names, so it fails the row.
  const { aims, from } = readWish(text, april)
  expect([aims.map(({ named }) => named.kind === 'city' ? named.city.name : '').join(' '), from?.name ?? '']).toEqual([cities, home])
})
