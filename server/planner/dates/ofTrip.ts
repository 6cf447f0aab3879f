import type { ToldDate } from './index'
import { holidayIn } from '../holidays'
import { numeral } from '../numbers'
import { readLength } from '../wish/stayDays'
import { nearDay, partOfDay, vehicles, weekday } from '../words'
import { dateForms, dateSpan, dayOf, fromToday, readDate, weekdayFrom } from './index'

/** A day as the text has it: 5月1日, or without a date 周五 and 明天. */
interface Mention { word: string, start: number, end: number, date?: ToldDate }
interface Told extends Mention { /** Up to the next one. */ after: string }

const spans = new RegExp(dateSpan, 'g')
const forms = dateForms.map(({ words }) => new RegExp(words, 'gi'))
/** 周三, and not 周三闭馆, 每周三 or 上周三. */
const names = new RegExp(`(?<![每上])下*${weekday}(?!闭|不开|休馆|结束)|${nearDay}`, 'g')

/** 3日 is how long he stays, and 八月十五 a day of the old calendar. */
const isOther = /^[^月]*日$|^[^\da-z]*[^日号]$/i

function mentionsIn(text: string): Told[] {
  const found: Mention[] = []
  let rest = text
  function take(pattern: RegExp, datesOf: (groups: Partial<Record<string, string>>, word: string) => (ToldDate | undefined)[]) {
    for (const { 0: word, index, groups = {} } of rest.matchAll(pattern))
      found.push(...datesOf(groups, word).map(date => ({ word, start: index, end: index + word.length, date })))
    rest = rest.replace(pattern, word => ' '.repeat(word.length))
  }
  // 3-5 may count anything.
  take(spans, ({ lastMonth, last, ...first }, word) => first.month || /[日号]/.test(word) ? [readDate(first), readDate({ month: lastMonth, day: last })] : [])
  forms.forEach(form => take(form, (groups, word) => isOther.test(word) ? [] : [readDate(groups)]))
  take(names, () => [undefined])
  found.sort((a, b) => a.start - b.start)
  return found.map((one, i) => ({ ...one, after: text.slice(one.end, found[i + 1]?.start) }))
}

/** 周六到下周二, 周六周日: days in one breath belong together. */
const link = new RegExp(`^${partOfDay}?\\s*(?:[到至、和跟与+＋~～—-]+\\s*)?$`)
const soon = `^(?:${partOfDay}|中午|下班)*[^，。,；;！？!?\\s\\d]{0,4}?`
/** 周五晚上到, 6月20日去云南: the trip begins; 高考6月8日结束 is no day of it. */
const begins = new RegExp(`${soon}(?:(?<!睡)到|[飞抵玩]|去(?!过)|出发|动身|落地|启程|${vehicles})`)
const leaves = new RegExp(`${soon}[走离]`)
/** 7号晚上的飞机回, 周日到家: it ends there. */
const comesBack = /^[^，。,；;！？!?\n\d]{0,8}?(?:(?<!不)[回返](?!老家)|到家)/
/** 待到周日 */
const staysUntil = /[玩待住呆休假]到$/
/** What takes a day away from the trip. */
export const atWork = /^[^，。；！？,!?]{0,9}(?:出差|开会|培训|上班|考试|面试|答辩|参展|会议)(?!后|完|结束)/

/** In days: nobody tells those of a longer trip. */
const LONGEST = 60
const YEAR = 365
const WEEK = 7
/** Some set out on the evening before a holiday, or earlier. */
const EVE = 3

/** The days of the trip that a text names, the first of them first. */
export function readDates(text: string, today: number): number[] {
  const all = mentionsIn(text)
  const isLinked = (one?: Told, next?: Told) => !!one && !!next && link.test(text.slice(one.end, next.start))
  // 周五答辩，周六到下周二去武汉: what else happens on a day beside them doesn't make it one of the trip's.
  const linked = all.filter((one, i) => isLinked(all[i - 1], one) || isLinked(one, all[i + 1]))
  const told = linked.length ? all.filter(one => linked.includes(one) || [begins, leaves, comesBack].some(words => words.test(one.after))) : all

  const holiday = holidayIn(text, today)
  let last: number | undefined
  const days = told.flatMap((one, i) => {
    const isEnd = comesBack.test(one.after) || staysUntil.test(text.slice(0, one.start))
    const day = last === undefined
      ? firstDay(one, today, holiday)
      : nextDay(one, { last, today, isLater: isEnd || isLinked(told[i - 1], one) })
    last = day ?? last
    return day === undefined ? [] : [{ day, isEnd, isNamed: !one.date, isBegin: !isEnd && (begins.test(one.after) || isLinked(one, told[i + 1])), isWork: atWork.test(one.after) }]
  })
  // 周三到武汉出差，周四空着: the trip is the day that is his own.
  const own = days.filter(({ isWork }, i) => !isWork || days.slice(i).every(({ isWork }) => isWork))
  // 3月1日买了票，5月1日去: none of them is of a year later, nor before he travels.
  const earliest = Math.min(...own.map(({ day }) => day))
  const near = own.map(one => one.day - earliest > YEAR - LONGEST / 2 ? { ...one, day: one.day - YEAR } : one).sort((a, b) => a.day - b.day)
  const start = near.find(({ isBegin }) => isBegin) ?? near[0]
  const found = near.filter(({ day, isNamed }) => day > start!.day - (isNamed ? WEEK : 1) && day - start!.day < LONGEST).map(({ day }) => day)
  if (!start?.isEnd)
    return found
  const before = startBefore(start.day, text, holiday)
  return before !== undefined && before >= today ? [before, ...found] : []
}

function firstDay({ word, date }: Mention, today: number, holiday?: number): number | undefined {
  if (date)
    return dayOf(date, holiday === undefined || date.month ? today : holiday - EVE, false)
  return new RegExp(weekday).test(word) ? weekdayFrom(word, today) : today + fromToday(word)
}

/** 周一到，周三走，洪崖洞周二晚上: a day is near the one named before, but the end of the trip comes after it. */
function nextDay(mention: Mention, { last, today, isLater }: { last: number, today: number, isLater: boolean }): number | undefined {
  const { word, date } = mention
  if (date ? date.month ?? date.monthsAhead : !new RegExp(weekday).test(word))
    return firstDay(mention, today)
  const next = date ? dayOf(date, last, false) : weekdayFrom(word.replace(/^下+/, ''), last)
  const near = date ? dayOf(date, last, true) : next! - 7
  return isLater || near! < today || next! - last <= last - near! ? next : near
}

/** 请两天假 is no length of a trip. */
const leave = new RegExp(`${numeral}天的?[年长]?假`, 'g')

/** 国庆去新疆，7号回: when a trip begins of which the end is told, so many days before, or with the holiday. */
function startBefore(end: number, text: string, holiday?: number): number | undefined {
  const length = readLength(text.replace(leave, ''))
  const start = length ? end - length + 1 : holiday
  return start !== undefined && start <= end ? start : undefined
}
