/*
 * Checks that `readLength` settles on one number where several are told, and gives undefined for
 * 最后一天 or 三天后.
 */
import { expect, it } from 'vitest'
import { readLength } from './stayDays'

it.each([
  ['三日两晚', 3],
  ['4 nights in Sanya', 5],
  ['妈说三天，爸说两天，妈赢了', 3],
  ['妈妈说五天太长了，三天吧', 3],
  ['两天？三天？就三天吧', 3],
  ['去年在成都玩了七天，今年去重庆，三天', 3],
  ['国庆七天假，拿四天去桂林', 4],
  ['俩娃，上海三天，迪士尼一天，剩下两天别排队', 3],
  ['女儿说七天，太长，四天得了', 4],
  ['四天嫌多，两天嫌少，三天', 3],
  ['云冈放最后一天', undefined],
  ['三天后开学', undefined],
])('%s', (text, days) => expect(readLength(text)).toBe(days))
