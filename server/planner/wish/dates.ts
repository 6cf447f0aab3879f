import { holidayIn } from '../holidays'
import { numeral, readNumber } from '../numbers'
import { readNamedDays, staysUntil } from './namedDays'
import { readLength } from './stayDays'

const DAY = 86_400_000

/** Dates as people write them. */
const dates: { example: string, words: RegExp }[] = [
  { example: '8月5日 / 八月五号 / 5月1到3日 / 4月30落地', words: new RegExp(`(?<month>${numeral})\\s*月\\s*(?<day>${numeral}(?=[日号]|\\s*[-~～到至])|\\d{1,2}(?!\\d|\\s*(?:[天个人元块月份]|晚(?!上))))`, 'g') },
  { example: '19号', words: new RegExp(`(?:(?<next>下个?月)|(?<=[本当这]个?月)|(?<![月\\d./第一二三四五六七八九十]))(?!\\d+\\.)(?<day>${numeral})号(?!线)`, 'g') },
  { example: '15到…', words: /(?<![月\d./])(?<day>\d{1,2})(?=[日号]?\s*[-~～到至]\s*\d{1,2}[日号])/g },
  { example: '…到3日', words: /(?<=\d[日号]?\s*[-~～到至]\s*)(?<day>\d{1,2})(?:日|(?=[，,。；;\s]|$))/g },
  { example: '8.5-8.8', words: /(?<![\d.])(?<month>1[0-2]|[1-9])[./](?<day>3[01]|[12]\d|[1-9])(?![\d.%]|\s*[元块万千百kw米折倍度岁天个人小分公里])/gi },
]

/** 〔7号〕晚上的飞机回, 待到〔14号〕: the trip ends there. */
const endsBehind = /^[日号]?[^，。,；;\n\d日号]{0,8}?(?:(?<!不)[回返]|到家)/
/** 6月20日去云南: the trip has begun; 高考6月8日结束 is no day of it. */
const travels = /^[日号]?(?:早上|上午|中午|下午|傍晚|晚上|[早晚])?[^，。,；;！!？?\n\d]{0,4}?(?:[到飞抵玩走返]|去(?!过)|回(?!老家)|出发|动身|落地|启程)/
/** Nobody tells the days of a longer trip. */
const LONGEST = 60 * DAY
const YEAR = 365 * DAY

/** The dates of the trip: from the first on which one travels, and none of a year later. */
function ofTrip<Told extends { date: Date, isTravel: boolean }>(told: readonly Told[]): Told[] {
  const near = told.map(one => one.date.getTime() - told[0]!.date.getTime() > YEAR - LONGEST / 2 ? { ...one, date: new Date(one.date.getTime() - YEAR) } : one).sort((a, b) => a.date.getTime() - b.date.getTime())
  const start = near.find(({ isTravel }) => isTravel) ?? near[0]
  return near.filter(({ date }) => date >= start!.date && date.getTime() - start!.date.getTime() < LONGEST)
}

/** Some set out on the evening before a holiday, or earlier. */
const EVE = 3 * DAY
/** 请两天假 is no length of a trip. */
const leave = new RegExp(`${numeral}天的?[年长]?假`, 'g')

/** The day of a month, or of the one after. */
const dayOf = (day: number, { from, later = 0 }: { from: Date, later?: number }) => new Date(Date.UTC(from.getUTCFullYear(), from.getUTCMonth() + later, day))

/** The days that the text names, the first of them first. Who tells only when he is back, 国庆去新疆，7号回, begins with the holiday. */
export function readDates(text: string, today: Date): Date[] {
  const holiday = holidayIn(text, today)
  const base = holiday ? new Date(holiday.getTime() - EVE) : today
  let last: Date | undefined
  const told = ofTrip(dates.flatMap(({ words }) => [...text.matchAll(words)]).sort((a, b) => a.index - b.index).flatMap(({ groups, index, 0: word }) => {
    const day = readNumber(groups!.day!)
    if (!(day >= 1 && day <= 31))
      return []
    const month = readNumber(groups!.month ?? '0')
    last = month >= 1 && month <= 12 ? inMonth(day, month, today) : groups!.next ? dayOf(day, { from: today, later: 1 }) : last ? nearest(day, last) : dayOf(day, { from: base, later: Number(day < base.getUTCDate()) })
    const after = text.slice(index + word.length)
    return [{ date: last, isEnd: endsBehind.test(after) || staysUntil.test(text.slice(0, index)), isTravel: travels.test(after) }]
  }).sort((a, b) => a.date.getTime() - b.date.getTime()))
  const all = told.map(({ date }) => date)
  if (!told[0]?.isEnd)
    return all
  const start = startBefore(all[0]!, text, today, holiday)
  return start ? [start, ...all] : []
}

/** Of this year, or of the next one where it is over. */
function inMonth(day: number, month: number, today: Date): Date {
  const date = new Date(Date.UTC(today.getUTCFullYear(), month - 1, day))
  return date.getTime() < today.getTime() - DAY ? new Date(Date.UTC(today.getUTCFullYear() + 1, month - 1, day)) : date
}

/** 30号去，3号回: the third is of the next month. */
function nearest(day: number, last: Date): Date {
  const [same, next] = [dayOf(day, { from: last }), dayOf(day, { from: last, later: 1 })]
  return Math.abs(same.getTime() - last.getTime()) <= next.getTime() - last.getTime() ? same : next
}

/** When a trip begins of which the end is told: so many days before, with the holiday, or 明天. */
function startBefore(end: Date, text: string, today: Date, holiday?: Date): Date | undefined {
  const length = readLength(text.replace(leave, ''))
  const [named] = readNamedDays(text, today)
  const midnight = Date.UTC(today.getUTCFullYear(), today.getUTCMonth(), today.getUTCDate())
  const start = length ? new Date(end.getTime() - (length - 1) * DAY) : holiday ?? (named === undefined ? undefined : new Date(midnight + named * DAY))
  return start && start <= end ? start : undefined
}
