import type { City } from '@contract/records/city'
import { shortName } from '../../services/gazetteer/cities'
import { numeral, readNumber } from '../numbers'
import { refusedIn } from './verdicts'

/** Who travels in his own car needs no tickets. */
export interface Car {
  /** Minutes that he will drive a day. */
  most?: number
  /** Hired where he lands, and given back there. */
  isRented?: boolean
}

const drives = /自驾|租车(?=$|[，。,\s玩去])|(?<!离)开(?:着|着?自[己家]的)?车(?!站)|房车|摩旅|骑摩托/g
/** 不会开车, 不想自驾 */
const refusesIt = /(?:不[会想要能敢用]{0,2}|别|没法)$/
const rents = /租车|提车/
/** 每天开车别超过5小时 */
const limit = new RegExp(`(?:开车|自驾|车程)[^，。\\d]{0,8}?(${numeral})个?(?:小时|钟头)(?:[以之]?内)?`)

export function readCar(text: string, from?: City): Car | undefined {
  const [told = '', hours = ''] = text.match(limit) ?? []
  // What he says of the hours is no word against the car.
  const others = text.replace(told, told.slice(0, 2))
  if (![...others.matchAll(drives)].some(({ index }) => !refusesIt.test(others.slice(0, index))))
    return undefined
  // 从兰州租车自驾甘南: a car that is hired at home is as good as his own.
  const isRented = rents.test(text) && !(from && new RegExp(`${shortName(from)}市?(?:出发)?(?:${rents.source})`).test(text))
  return { ...isRented ? { isRented } : {}, .../每天|一天|天天/.test(text) && hours ? { most: Math.max(readNumber(hours), 1) * 60 } : {} }
}

/** 从成都飞过去, but not 不坐飞机 */
export const flies = /(?<!不[想要能敢]?|[别怕])坐飞机|飞过[去来]|从[^，。]{2,4}飞(?![机行])/

/** By bicycle from town to town, or only about the town. */
export type Cycling = 'tour' | 'around'

const cycles = /骑着?(?:自行车|单车|车|行)/g
const tours = /环[^，。]{1,4}骑|骑[^，。]{1,5}环|骑行[^，。]{1,8}线|每天骑/
/** 城墙上骑车 is what one does there. */
const isThere = /(?:[在去到沿墙边路]|廊道)[^，。,]{0,5}$/

export function readCycling(text: string): Cycling | undefined {
  const words = [...text.matchAll(cycles)].map(({ index, 0: word }) => ({ start: index, end: index + word.length }))
  const refused = refusedIn(text, words)
  const isTour = tours.test(text)
  return words.some(word => !refused.has(word) && (isTour || !isThere.test(text.slice(0, word.start)))) ? isTour ? 'tour' : 'around' : undefined
}
