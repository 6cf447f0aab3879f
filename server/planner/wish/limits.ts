import { numeral, readNumber } from '../numbers'
import { any, not } from '../words'

/** What he won't go beyond. */
export interface Limits {
  /** Places a day. */
  most?: number
  /** Nothing but the places that he names. */
  isOnly: boolean
  /** Days on which nothing is to be planned, from 0; those counted from the end are below it. */
  idle: number[]
  /** He won't pack again before the trip is over. */
  oneBed: boolean
}

const each = '(?:每一?天|一天|天天|每日|a day)'
/** What else one counts by the day: 一天三顿, 每天一个小时. */
const things = any('小时 人 天 晚 夜 月 块 元 千 百 万 顿 餐 杯 公里 步 里 次 趟 城市 省 度 号 岁 层 半')
/** 每天最多两三个地方 */
const mosts = new RegExp(`${each}[^，。,\\d天]{0,8}?(${numeral})\\s*(?:[个处家](?!${things})|(?=景|地方|馆))`, 'i')

/** 就去西湖，别的不看; 景点一个都不看 */
const restNot = new RegExp(`(?:别的|其[他它余]的?)(?:地方|景点|城市)?[^，。,]{0,2}(?:${not}[去看逛玩安排]|不要|没兴趣|免了)|哪[儿里]?[也都]?不想?[去逛]|${not}[去看逛]景点(?=[，。,；;！!\\s]|$)|景点[^，。,]{0,4}[都也全][^，。,]{0,2}${not}[去看逛要]`)
/** 只看博物馆, 专门去看展, 光吃不逛; 就想去看看海边 says no such thing. */
const kinds = any('博物[馆院] 美术馆 艺术馆 展览?(?!望) 画展 寺[庙院] 庙 园林 古镇 老街 书店 咖啡馆? 公园 教堂 古建 石窟')
const only = new RegExp(`(?:[只光]|单纯|纯粹)(?:是|为了?|[想要去看逛玩吃])*${kinds}(?![^，。]{0,3}[一1])|(?:[只光纯]|单纯)(?:是|为了?|[想要去])*吃(?!了|过|得|素|斋|辣|清|软)|[就]想吃吃|吃[^，。]{0,3}不逛`)
const isOnly = (text: string) => restNot.test(text) || only.test(text)

/** 前两天别安排, 第三天留白, 最后一天自由活动 */
const idleDays = new RegExp(`([前头第]|最后)(${numeral})天[^，。,；;]{0,5}?(?:${not}(?:给我)?(?:安?排|出门)|留白|留空|空着|空出来|自由活动|休息|倒时差|什么都不)`, 'g')

function readIdleDays(text: string): number[] {
  return [...text.matchAll(idleDays)].flatMap(([, from, told]) => {
    const days = Math.min(readNumber(told!), 30)
    return from === '第' ? [days - 1] : Array.from({ length: days }, (_, i) => from === '最后' ? -1 - i : i)
  })
}

const bed = any('酒店 宾馆 旅馆 民宿 客栈 住处 住的地方 住宿 房间 地方住')
/** 不想换酒店, 就住一个地方, 酒店别换来换去, 不想搬行李 */
const staysPut = new RegExp(`(?:${not}|懒得|不用|避免|讨厌|怕)[^，。]{0,4}(?:换|挪|搬)[^，。]{0,3}(?:${bed}|行李|窝)|${bed}[^，。]{0,6}${not}[^，。]{0,2}[换挪]|(?:[就只都全光]|同|一直)[^，。去]{0,2}(?:住|订)在?[^，。]{0,2}[一同]个?[个家处间](?:${bed}|地方|[，。\\s]|$)|住同一`)

export function readLimits(text: string): Limits {
  const most = readNumber(text.match(mosts)?.[1] ?? '')
  return { most: most >= 1 && most < 10 ? most : undefined, isOnly: isOnly(text), idle: readIdleDays(text), oneBed: staysPut.test(text) }
}
