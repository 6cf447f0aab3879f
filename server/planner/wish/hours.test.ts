/*
 * Checks which hours and stations are read from whole sentences. The hours come through
 * `readWish`, so every step before them takes part, while the gates are read from the bare text,
 * with no home or cities to narrow them.
 */
import { expect, it } from 'vitest'
import { readGates } from './gates'
import { readWish } from './index'

/**
 * The moment is fixed, so that no result hangs on the day of the run.
 */
const readHours = (text: string) => readWish(text, new Date('2027-04-14T04:00:00Z')).hours
const clock = (minutes?: number) => minutes === undefined ? '' : `${Math.floor(minutes / 60)}:${String(minutes % 60).padStart(2, '0')}`

// The end allows for the way out: a plane at 20:00 less 150 minutes gives 17:30, a train at 20:00
// less 60 gives 19:00.
it.each([
  ['明天在南京办完事差不多两点，晚上八点的飞机', '14:00–17:30'],
  ['两点散会，八点回上海的高铁', '14:00–19:00'],
  ['第一天上午还要上班', '13:00–'],
  ['坐飞机下午两点到', '14:00–'],
  ['晚上八点前要到火车站', '–19:00'],
  ['周五晚上出发，周日晚上回，去苏州', '19:00–18:00'],
  ['周五去长沙，周日晚上走，周一回公司', '–18:00'],
])('the first and the last day: %s', (text, hours) => {
  const { arrives, leaves } = readHours(text)
  expect(`${clock(arrives)}–${clock(leaves)}`).toBe(hours)
})

it.each([
  ['成都，早上十点到天府机场，第三天从双流机场走', '飞机', ['成都天府国际机场', '成都双流国际机场']],
  ['福州2天，中午12点半到福州站', undefined, ['福州站', undefined]],
  ['从杭州出发，上午十点到上海站', undefined, ['上海站', undefined]],
  ['西安，十点到酒店', '', [undefined, undefined]],
  ['周六上午补课到一点半，然后去天津', '', [undefined, undefined]],
])('the gates: %s', (text, by, [comes, leaves]) => {
  // `toEqual` takes an undefined `by` for a missing one, so the empty string marks that no `lands`
  // was read at all.
  expect(readHours(text).lands ?? { by: '' }).toEqual({ by })
  expect(readGates(text)).toEqual({ ...comes && { comes: expect.objectContaining({ name: comes }) }, ...leaves && { leaves: expect.objectContaining({ name: leaves }) } })
})

// An empty side means no limit. Getting up at ten gives 11:00, with an hour for breakfast.
it.each([
  ['下午一点到五点有空', '13:00–17:00'],
  ['每天六点下课，想逛三个晚上', '18:00–'],
  ['十点起床已经是极限', '11:00–'],
  ['一个女生，晚上想早点回酒店', '–20:00'],
  ['带八个月宝宝去南京', '–19:30'],
  ['六点前必须带娃回酒店', '–18:00'],
  ['中午得回酒店睡觉', '–'],
  ['白天归公司，晚上归我', '18:00–'],
  ['下午都要陪客户', '–13:00'],
  ['上午看博物馆，晚上想看夜景', '–'],
  ['工地上每天六点收工，想去逛逛', '18:00–'],
  ['每天早上要直播到十点', '10:00–'],
  ['每天都要午睡，一点到三点', '–'],
])('each day: %s', (text, hours) => {
  const { after, before } = readHours(text)
  expect(`${clock(after)}–${clock(before)}`).toBe(hours)
})
