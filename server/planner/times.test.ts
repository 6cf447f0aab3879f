/*
 * Checks that each spoken time gives exactly one reading, in minutes of the day.
 */
import { expect, it } from 'vitest'
import { readTimes } from './times'

// 晚上12点半 comes to 1470 minutes, past 1440, and so wraps to 30.
it.each([
  ['中午1点', 13],
  ['中午十二点半', 12.5],
  ['中午11点', 11],
  ['下午两点半', 14.5],
  ['晚上7点', 19],
  ['晚7点', 19],
  ['半夜12点', 24],
  ['晚上12点半', 0.5],
  ['半夜一点', 1],
  ['凌晨12点10分', 1 / 6],
  ['早上8点', 8],
])('%s is at %d', (text, hours) => {
  expect(readTimes(text)).toMatchObject([{ minutes: hours * 60, isVague: false }])
})
