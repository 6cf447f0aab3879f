import { numeral, readNumber } from '../numbers'
import { any, trains, weekday } from '../words'
import { readLength } from './lengths'

/** Nobody means more. */
const MOST = 365
const DAY = 86_400_000

/** One day, or less, to spend where one is. */
export const freeDay = new RegExp(`(?:[今明后]天|${weekday})[^。，]{0,5}${any('不上班 都空 全空 没课 没会 没安排 休息 没事 有空 有时间 放假 自由')}`)

/** Said beside the days that are named, or without any. */
const others: { example: string, words: RegExp, days: number }[] = [
  { example: '明天不上班', words: freeDay, days: 1 },
  { example: '周末加周一 / 清明假期', words: /(?:周末|双休)[^，。]{0,2}[加连和跟][^，。]{0,2}周[一五]|小长假|(?:清明|端午|中秋|元旦)(?:假期|放假)|long weekend/i, days: 3 },
  { example: '当天来回 / 中转9小时 / 一日', words: new RegExp(any('day\\strip layover 早去晚回 当天 当日 往返 不过夜 中转 转机 转车 经停 半天 半日 一日 一天 一个?晚上 吃个?饭 (?:[只还]有|给我|离[^，。]{0,6})\\S{1,3}小时 [只就]有周.'), 'i'), days: 1 },
  { example: '周末', words: /周末|周六日|双休|weekend/i, days: 2 },
]

/** Dates as people write them; a month that isn't told is the one before, or the next that comes. */
const dates: { example: string, words: RegExp }[] = [
  { example: '8月5日 / 八月五号 / 5月1到3日 / 4月30落地', words: new RegExp(`(?<month>${numeral})\\s*月\\s*(?<day>${numeral}(?=[日号]|\\s*[-~～到至])|\\d{1,2}(?!\\d|\\s*[天个晚人元块月份]))`, 'g') },
  { example: '19号', words: new RegExp(`(?:(?<next>下个?月)|(?<=[本当这]个?月)|(?<![月\\d第一二三四五六七八九十]))(?<day>${numeral})号(?!线)`, 'g') },
  { example: '15到…', words: /(?<![月\d./])(?<day>\d{1,2})(?=[日号]?\s*[-~～到至]\s*\d{1,2}[日号])/g },
  { example: '…到3日', words: /(?<=\d[日号]?\s*[-~～到至]\s*)(?<day>\d{1,2})(?:日|(?=[，,。；;\s]|$))/g },
  { example: '8.5-8.8', words: /(?<![\d.])(?<month>1[0-2]|[1-9])[./](?<day>3[01]|[12]\d|[1-9])(?![\d.%]|\s*[元块万千百kw米折倍度岁天个人小分公里])/gi },
]

/** The days that the text names, the first of them first. */
export function readDates(text: string, today: Date): Date[] {
  const found = dates.flatMap(({ words }) => [...text.matchAll(words)]).sort((a, b) => a.index - b.index)
  let month = 0
  return found.flatMap(({ groups }) => {
    const day = readNumber(groups!.day!)
    if (!(day >= 1 && day <= 31))
      return []
    const told = readNumber(groups!.month ?? '0')
    month = told >= 1 && told <= 12 ? told : groups!.next ? today.getUTCMonth() + 2 : month || today.getUTCMonth() + (day < today.getUTCDate() ? 2 : 1)
    const date = new Date(Date.UTC(today.getUTCFullYear(), month - 1, day))
    return [date.getTime() < today.getTime() - DAY ? new Date(Date.UTC(today.getUTCFullYear() + 1, month - 1, day)) : date]
  }).sort((a, b) => a.getTime() - b.getTime())
}

function valid(days: number): number | undefined {
  const whole = Math.round(days)
  return whole >= 1 ? Math.min(whole, MOST) : undefined
}

/** Dates and names of days hold numbers too. */
const otherNumbers = new RegExp(`\\d{1,2}月\\d{1,2}[日号]?|${weekday}|(?<=[今明后]天|周.)一整?天|五一|十一(?!天)`, 'g')

const duties = any('培训 出差 开会 上班 值班 考试 面试 比赛 婚礼')
const onDuty = new RegExp(`(?:(${duties})[了过]?${numeral}天|([开上考])${numeral}天(?=[会课班试])|[前头]${numeral}天(?=[^，。]{0,4}${duties}))(?=[^]*${numeral}天)`, 'g')
/** 在深圳培训五天，结束后去广州玩四天: the trip is those four. */
export const withoutDuties = (text: string) => text.replace(onDuty, '$1$2')

const home = new RegExp(`第(${numeral})天(?:[^，。,]{0,12}(?:回|走|离开|返|飞)|[^，。,]{0,6}点[^，。,]{0,3}(?:${trains}|车))`)
/** 第五天从重庆飞回家 */
const readLastDay = (text: string) => readNumber(text.replace('次日', '第二天').match(home)?.[1] ?? '') || undefined

/** 4月17日到19日, 5.2-5.6 */
const fromTo = /\d[日号]?\s*[-~～—到至]+\s*\d/

/** How long the trip is to be; nothing when the text doesn't say. */
export function readDays(text: string, dates: readonly Date[] = [], namedDays: readonly number[] = []): number | undefined {
  const [first, last] = [dates[0], dates.at(-1)]
  const plain = text.replace(otherNumbers, ' ')
  // 北京五天，5月1号到，故宫约在5月3号: the last date needn't be the last day.
  const length = fromTo.test(text) ? 0 : readLength(plain)
  if (first && last && last > first && last.getTime() - first.getTime() < 60 * DAY)
    return valid(Math.max((last.getTime() - first.getTime()) / DAY + 1, length ?? 0))
  const span = namedDays.length > 1 ? namedDays.at(-1)! - namedDays[0]! + 1 : 0
  return valid(readLength(plain) ?? readLastDay(text) ?? 0) ?? (span > 1 ? span : undefined) ?? others.find(({ words }) => words.test(text))?.days
}
