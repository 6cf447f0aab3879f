/*
 * Checks through `readWish` that a ticket's date sets only its own day, counted from 0: in a trip
 * from 5.2 to 5.6, 5月4号 is day 2 of 5.
 */
import { expect, it } from 'vitest'
import { readWish } from './index'

const april = new Date('2027-04-14T04:00:00Z')

it.each([
  ['拉萨，5.2到，5.6走。布宫的票抢到了，5月4号上午的，别排错', 5, 2],
  ['北京五天，5月1号到，故宫门票约上了，5月3日下午的', 5, 2],
  ['厦门四天，鼓浪屿船票买了，第二天早上8点', 4, 1],
  ['成都四天，6月10号落地，熊猫基地约在12号', 4, 2],
  ['桂林，4月17日到19日，第二天去象鼻山', 3, 1],
])('a ticket has its day, and the trip its length: %s', (text, days, day) => {
  const wish = readWish(text, april)
  expect([wish.days, wish.aims.find(({ named }) => named.kind === 'sight')?.on]).toEqual([days, day])
})
