import { numeral, readNumber } from '../numbers'
import { any, nearDay, readWeekday, weekday, weekdays } from '../words'
import { readLength } from './stayDays'

/** Nobody means more. */
const MOST = 365

/** One day, or less, to spend where one is. */
export const freeDay = new RegExp(`(?:[今明后]天|${weekday})[^。，]{0,5}${any('不上班 都空 全空 没课 没会 没安排 休息 没事 有空 有时间 放假 自由 空着 空闲 空出来 一天时间')}`)

/** Said beside the days that are named, or without any. */
const others: { example: string, words: RegExp, days: number }[] = [
  { example: '明天不上班', words: freeDay, days: 1 },
  { example: '周末加周一 / 清明假期', words: /(?:周末|双休)[^，。]{0,2}[加连和跟][^，。]{0,2}周[一五]|小长假|(?:清明|端午|中秋|元旦)(?:假期|放假)|long weekend/i, days: 3 },
  { example: '当天来回 / 中转9小时 / 一日', words: new RegExp(any('day\\strip layover 早去晚回 当天 当日 往返 不过夜 中转 转机 转车 经停 半天 半日 一日 一天 一个?晚上 吃个?饭 (?:[只还]有|给我|离[^，。]{0,6})\\S{1,3}小时 [只就]有周.'), 'i'), days: 1 },
  { example: '周末', words: /周末|周六日|双休|weekend/i, days: 2 },
]

function valid(days: number): number | undefined {
  const whole = Math.round(days)
  return whole >= 1 ? Math.min(whole, MOST) : undefined
}

/** 7号要回到上班, 周一上班, with no other day told behind it */
const backAtWork = new RegExp(`(?<!每)(?:(${numeral})[日号]|(下*)(${weekday}))(?:早上|一早|上午|${numeral}点|[就又得要须必赶回到来去])*(?:上班|上课|上学|开学|开工|复工|(?<=[回到])(?:公司|单位|学校))(?![^]*(?:${nearDay}|${weekday}|\\d[日号]|周末|下午|晚上))`)
function dayBefore(_: string, date?: string, next = '', name = ''): string {
  const [day, i] = date ? [readNumber(date), 0] : [0, readWeekday(name)]
  return date ? `${Math.max(day - 1, 1)}号回` : `${i ? next : next.slice(1)}周${weekdays[(i + 6) % 7]}回`
}

/** Who works again on Monday is back on Sunday. */
export const withoutDuties = (text: string) => text.replace(backAtWork, dayBefore)

/** 4月17日到19日, 5.2-5.6 */
const fromTo = /\d[日号]?\s*[-~～—到至]+\s*\d/

/** How long the trip is to be; nothing when the text doesn't say. */
export function readDays(text: string, dates: readonly number[] = []): number | undefined {
  // 北京五天，5月1号到，故宫约在5月3号: the last date needn't be the last day.
  const length = readLength(text) ?? 0
  const more = (dates.at(-1) ?? 0) - (dates[0] ?? 0)
  return valid(Math.max(fromTo.test(text) ? 0 : length, more && more + 1)) ?? valid(length) ?? others.find(({ words }) => words.test(text))?.days
}
