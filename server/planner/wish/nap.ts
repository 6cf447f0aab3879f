import type { Hours } from './hours'
import { at } from '../days/clock'
import { readTimes } from '../times'
import { any, not } from '../words'

const usual: Hours['nap'] = [at(12, 30), at(14, 30)]
const naps = /午[睡觉休]|中午[^，。]{0,6}(?:[睡歇躺]|休息)|[睡歇躺][^，。]{0,3}(?:中午|晌)/
const noNap = new RegExp(`(?:${not}|没有?)[^，。]{0,3}午[睡觉休]`)
/** In bed long before the lamps are lit. */
export const hasBaby = new RegExp(any('婴儿 (?<![十\\d])[一两二12]岁半?(?!以上) [\\d一二三四五六七八九十]+个月大?的?(?:宝|娃|孩|婴)'))
/** Nobody asks them whether they are tired. */
const sleeps = new RegExp(`${hasBaby.source}|(?<![十\\d])[三3]岁半?(?!以上)|${any('[八九]十[多几一二三四五六七八九]?岁? [89]\\d(?:多?岁|高龄)')}`)

/** When somebody sleeps at noon, whether he says so or is of that age. */
export function readNap(text: string): Hours['nap'] {
  if (noNap.test(text))
    return undefined
  const { index } = text.match(naps) ?? {}
  if (index === undefined)
    return sleeps.test(text) ? usual : undefined
  // 每天午睡，一点到三点
  const [from, to] = readTimes(text).filter(({ start, isVague }) => !isVague && Math.abs(start - index) < 14).map(({ minutes }) => minutes < at(7) ? minutes + at(12) : minutes)
  return from !== undefined && from >= at(11) && from <= at(15) ? [from, to && to > from && to <= at(17) ? to : from + 120] : usual
}
