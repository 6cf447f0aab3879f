/*
 * Checks the pace that `readWish` settles on, where refusing haste, a step limit or old age gives
 * `slow`.
 */
import { expect, it } from 'vitest'
import { readWish } from './index'

it.each([
  ['长沙三天', 'usual'],
  ['长沙三天，特种兵', 'fast'],
  ['长沙三天，拒绝特种兵', 'slow'],
  ['长沙三天，别安排得跟行军似的', 'slow'],
  ['长沙三天，一天走路别超过一万步', 'slow'],
  ['长沙三天，一家五口，最大的七十二', 'slow'],
])('how full a day may be: %s', (text, pace) => expect(readWish(text, new Date('2026-07-10T04:00:00Z')).pace).toBe(pace))
