import { any, trains, vehicles } from '../words'
import { readLength } from './lengths'
import { weekday } from './namedDays'
import { numeral, readNumber } from './numbers'

/** Nobody means more. */
const MOST = 365
const DAY = 86_400_000

/** One day, or less, to spend where one is. */
export const freeDay = /(?:[今明后]天|周[一二三四五六日](?:晚上?|[上下]午)?)[^。，]{0,5}(?:不上班|[都就全]空|没[课班会]|没安排|剩下的?时间|休息|能?歇|没事|有空|有时间|放假|自由)/

/** Said beside the days that are named, or without any. */
const others: { example: string, words: RegExp, days: number }[] = [
  { example: '明天不上班', words: freeDay, days: 1 },
  { example: '周末加周一 / 周五请个假，连着周末 / 清明假期', words: /(?:周末|双休)[^，。]{0,2}[加连和跟][^，。]{0,2}周[一五]|周[一五][^。]{0,8}[加连和跟][^，。]{0,2}(?:周末|双休)|小长假|(?:清明|端午|中秋|元旦)(?:假期|放假)|long weekend/i, days: 3 },
  { example: '当天来回 / 转机9小时 / 不过夜', words: /day trip|layover|stopover|早上?[去走出][^，。]{0,4}晚上?回|不过夜|不住(?=[，。下宿])|早出晚归|[转换][机车]|中转|经停|(?:[停待玩有]留?|中间|空[出着]?|剩下?)\s*\S{1,4}小时|半天|半日|一日|一个?晚上|一个[上下]午|吃个?饭|一天|当[天日晚][^，。,]{0,8}(?:来回|往返|[走回])|[就只][有在]?(?:周[一二三四五六日]|[今明后]天)(?![^，。]{0,3}[到和至])/, days: 1 },
  { example: '都在明天 / 24小时之内', words: /[都全][在是得要](?:同一|[今明后一])天|(?:24|二十四)小时[之以]?内/, days: 1 },
  { example: '离下一趟车六个小时', words: new RegExp(`(?<!(?:车程|开车|${vehicles}|飞|单程|往返|来回|路上|每天|天天|提前|排队?|睡|超过?)[^，。]{0,3})(?<![\\d十])(?:[4-9四五六七八九]|1\\d|十[一二三四五六]?)个?多?(?:小时|钟头)(?!以?内|车程|的?(?:车|路|${vehicles})|[^，。]{0,3}(?:[到达飞]|${trains}))`), days: 1 },
  { example: '周末', words: /周末|周六日|双休|weekend/i, days: 2 },
]

/** Dates as people write them; a month that isn't told is the one before, or the next that comes. */
const dates: { example: string, words: RegExp }[] = [
  { example: '8月5日 / 八月五号 / 5月1到3日', words: new RegExp(`(?<month>${numeral})\\s*月\\s*(?<day>${numeral})(?=[日号]|\\s*[-~～到至])`, 'g') },
  { example: '4月30落地', words: /(?<month>1[0-2]|[1-9])月(?<day>3[01]|[12]\d|[1-9])(?![\d日号.]|\s*[-~～到至天个晚人元块万千百月大小位岁])/g },
  { example: '19号', words: new RegExp(`(?:(?<next>下个?月)|(?<=[本当这]个?月)|(?<![月\\d第一二三四五六七八九十]))(?<day>${numeral})号(?!线)`, 'g') },
  { example: '15到…', words: /(?<![月\d./])(?<day>\d{1,2})(?=[日号]?\s*[-~～到至]\s*\d{1,2}[日号])/g },
  { example: '…到3日', words: /(?<=\d[日号]?\s*[-~～到至]\s*)(?<day>\d{1,2})(?:日|(?=[，,。；;\s]|$))/g },
  { example: '8.5-8.8', words: /(?<![\d.])(?<month>1[0-2]|[1-9])[./](?<day>3[01]|[12]\d|[1-9])(?![\d.%]|\s*(?:[元块万千百kw米折倍度岁天个人小分公里]|晚(?!上)))/gi },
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

/** Dates, warnings and names of days hold numbers too. */
const otherNumbers = new RegExp(`一日三餐|(?<![待住玩呆])满[^，。,]{0,3}天|\\d{1,2}月\\d{1,2}[日号]?|提前[^，。,]{0,3}天|第[^，。,]天|${weekday}|(?<=[今明后]天|周.|[日号])一整?天|五一|十一(?!天)`, 'g')
/** What keeps people somewhere. */
const duties = any('培训 出差 开会 上班 加班 上课 学习 进修 考试 面试 会议 婚礼 看病 住院 实习 有事 办事 值班 集训 展会 参展 比赛 陪护 忙 在家 在老家')
const longFor = `${numeral}\\s*个?(?:天|星期|周(?![一二三四五六日])|礼拜)`
/** 培训五天, 开三天会, 前三天在家 and 出差到周四 */
const onDuty = new RegExp(`(${duties})[了过]?${longFor}|([开上考]|参加)[了完]?${longFor}的?(?=[会课班试]|${duties})|(?:${numeral}天[，,\\s]*)?[前头]${longFor}[^，。]{0,4}(${duties})|(${duties})到(?:周[一二三四五六日]|\\d{1,2}[日号])(?![^，。]{0,3}(?:走|回))`, 'g')
const anyLength = new RegExp(`(?<![第每])${longFor}|周[一二三四五六日]|[日号]`)

/** 在深圳培训五天，结束后去广州玩四天: the trip is those four. */
export function withoutDuties(text: string) {
  return text.replace(onDuty, (told: string, ...more: (string | number)[]) => {
    const end = more.findLast(one => typeof one === 'number') as number + told.length
    return anyLength.test(text.slice(end)) ? more.slice(0, 4).find(Boolean) as string : told
  })
}

const home = new RegExp(`第(${numeral})天(?:[^，。,]{0,12}(?:回|走|离开|返|飞)|[^，。,]{0,6}点[^，。,]{0,3}(?:${trains}|车))`)
/** 第五天从重庆飞回家 */
export const readLastDay = (text: string) => readNumber(text.replace('次日', '第二天').match(home)?.[1] ?? '') || undefined

/** 周四请一天假，连着周末: Saturday and Sunday, with the working days that touch them. */
const longWeekend = /[连加拼凑接][着上]?[^，。]?(?:周末|双休)/
function withWeekend(text: string): number | undefined {
  const days = [...text.matchAll(/周([一二三四五])/g)].map(([, day]) => '一二三四五'.indexOf(day!) + 1)
  const [before, after] = [days.filter(day => day > 2), days.filter(day => day < 3)]
  return days.length && longWeekend.test(text) ? 2 + (before.length ? 6 - Math.min(...before) : 0) + Math.max(...after, 0) : undefined
}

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
  return valid(withWeekend(text) ?? readLength(plain) ?? readLastDay(text) ?? 0) ?? (span > 1 ? span : undefined) ?? others.find(({ words }) => words.test(text))?.days
}

const spare = new RegExp(`(?:另外|外加|再|还有?|剩下?)[的留加空玩待多]{0,2}(${numeral})天[^，。]*`, 'g')

/** 迪士尼和海洋公园各一天，另外留一天购物: days beside those of the places. */
export const readSpareDays = (text: string, hasPlaces: (text: string) => boolean) => [...text.matchAll(spare)].reduce((sum, [told, days]) => hasPlaces(told) ? sum : sum + readNumber(days!), 0)
