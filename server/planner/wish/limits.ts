import { any } from '../words'
import { numeral, readNumber } from './numbers'

/** What he won't go beyond. */
export interface Limits {
  /** Places a day. */
  most?: number
  /** Nothing but the places that he names. */
  isOnly: boolean
  /** Days on which nothing is to be planned, from 0; those counted from the end are below it. */
  idle: number[]
}

const each = '(?:每一?天|一天|天天|每日|一日|per day|a day|each day)'
/** What else one counts by the day: 一天三顿, 每天一个小时. */
const things = any('小时 钟 人 天 晚 夜 月 块 元 千 百 万 顿 餐 杯 瓶 公里 步 里 次 趟 觉 城市 省 度 号 岁 层 半')
const some = `(${numeral})\\s*(?:(?:个|处|样|家|座|places?|spots?|sights?)(?!${things})|(?<=俩)|(?=景|地方|馆|处))`
const mosts = [
  new RegExp(`${each}[^，。,\\d天]{0,8}?${some}`, 'i'),
  new RegExp(`${some}[^，。,\\d]{0,5}${each}`, 'i'),
]
/** 上午一个，下午一个 */
const halves = /上午[^，。]{0,3}一个(?:地方|景点)?[，,、\s]*下午[^，。]{0,3}一个/

const onlyThese = /(?:别的|其[他它]的?|其余的?|另外的?)(?:地方|景点|城市|哪[儿里]?|什么)?[^，。,]{0,2}(?:都|全|一概|一律|通通|统统)?(?:不想?[去看逛要玩]|没兴趣|不感兴趣|免了|不用安?排?|别[安排去])|(?:哪[儿里]?|哪个地方)[也都]?不想?[去逛]|不想?[去逛](?:别的?|其[他它]的?)(?:地方|景点|城市)|就这些/

const onlyOne = /(?:[只就光]|名额)[^，。]{0,5}一[个座处家]|一[个座处家][^，。]{0,4}(?:就[够行好]|足够|名额)|[看去逛选挑]一[个座处家]$/
/** 园林我只留一个名额，给留园 */
export const isOnlyOne = (text: string, word: string) => text.split(/[，,。；;！!\s]/).some(breath => breath.includes(word) && onlyOne.test(breath))

const idles = '[^，。,；;]{0,5}?(?:[都全]?(?:别|不用?|甭)(?:再?给我)?(?:安排|排|出门|动)|留白|留空|空着|空出来|自由活动|休息|倒时差|在?酒店?躺|什么都不[干做])'
const idleFirst = new RegExp(`[前头](${numeral})天${idles}`)
const idleLast = new RegExp(`(?:最后|末)(${numeral})天${idles}`)
const idleDay = new RegExp(`第(${numeral})天${idles}`, 'g')

export function readLimits(text: string): Limits {
  const told = mosts.flatMap(words => text.match(words)?.[1] ?? []).map(readNumber).find(most => most >= 1 && most < 10)
  const count = (words: RegExp) => Math.min(readNumber(text.match(words)?.[1] ?? '0') || 0, 30)
  return {
    most: told ?? (halves.test(text) ? 2 : undefined),
    isOnly: onlyThese.test(text),
    idle: [
      ...Array.from({ length: count(idleFirst) }, (_, i) => i),
      ...Array.from({ length: count(idleLast) }, (_, i) => -1 - i),
      ...[...text.matchAll(idleDay)].map(([, day]) => readNumber(day!) - 1),
    ],
  }
}
