import { numeral, readNumber } from '../numbers'
import { refusedIn } from './verdicts'

/** Who travels in his own car needs no tickets. */
export interface Car {
  /** Minutes that he will drive a day. */
  most?: number
}

const drives = /自驾|(?<!离)开车(?!站)|房车|摩旅|骑摩托/g
/** 每天开车别超过5小时 */
const limit = new RegExp(`(?:开车|自驾|车程)[^，。\\d]{0,8}?(${numeral})个?(?:小时|钟头)(?:[以之]?内)?`)

export function readCar(text: string): Car | undefined {
  const [told = '', hours = ''] = text.match(limit) ?? []
  // What he says of the hours is no word against the car.
  const others = text.replace(told, told.slice(0, 2))
  const words = [...others.matchAll(drives)].map(({ index, 0: word }) => ({ start: index, end: index + word.length }))
  if (words.length === refusedIn(others, words).size)
    return undefined
  return /每天|一天|天天/.test(text) && hours ? { most: readNumber(hours) * 60 } : {}
}
