/*
 * Splits seconds into the numbers of a picker's columns, joins them again, and works out what each
 * column may hold. Parts, limits and the units of a type share one order, so an index means the
 * same column in all of them. A value goes through partsOf, is moved by within to parts that
 * exist, and returns through valueOf, while columnsOf lists the choices. Both of these take their
 * ranges from rangeOf, so they agree on the limits.
 */
import { fromClock, onClock } from './clock'

export type DateType = 'date' | 'datetime' | 'time' | 'duration'
interface Limits { min?: number[], max?: number[] }

const units = {
  date: ['年', '月', '日'],
  datetime: ['年', '月', '日', '时', '分'],
  time: ['时', '分'],
  duration: ['天', '时', '分'],
}

/** A moment as the numbers of a picker's columns: year, month, day, hour, minute, or some of them. */
export function partsOf(type: DateType, seconds: number): number[]
export function partsOf(type: DateType, seconds?: number): number[] | undefined
export function partsOf(type: DateType, seconds?: number) {
  if (seconds === undefined)
    return undefined
  const minutes = Math.floor(seconds / 60)
  if (type === 'time')
    return [Math.floor(minutes / 60), minutes % 60]
  // 86700 seconds are 1445 minutes: 1 day, 24 % 24 = 0 hours and 5 minutes.
  if (type === 'duration')
    return [Math.floor(minutes / 1440), Math.floor(minutes / 60) % 24, minutes % 60]
  if (type === 'datetime')
    return onClock(seconds)
  // A date is read by this phone's calendar, unlike a datetime, which onClock reads by China's. A
  // stored day should therefore pass noonOf first, or it may show as its neighbour.
  const date = new Date(seconds * 1000)
  return [date.getFullYear(), date.getMonth() + 1, date.getDate()]
}

export function valueOf(type: DateType, parts: number[]) {
  // The third number is 1 when missing, so that a year and month alone mean the first of the
  // month; day 0 would fall into the month before.
  const [first = 0, second = 0, third = 1, hour = 0, minute = 0] = parts
  if (type === 'time')
    return first * 3600 + second * 60
  if (type === 'duration')
    return first * 86400 + second * 3600 + third * 60
  return fromClock(first, second, third, hour, minute)
}

/** Lowest and highest number of a column, given the columns before it. */
function rangeOf(type: DateType, column: number, parts: number[], { min, max }: Limits): [number, number] {
  const [year = 0, month = 1] = parts
  const thisYear = new Date().getFullYear()
  // Months count from 1 here but from 0 in Date, so day 0 of this month number is the last day of
  // the wanted month: new Date(2028, 2, 0) is February 29.
  const natural: Record<string, [number, number]> = {
    年: [thisYear - 30, thisYear + 10],
    月: [1, 12],
    日: [1, new Date(year, month, 0).getDate()],
    天: [0, 9],
    时: [0, 23],
    分: [0, 59],
  }
  const [low, high] = natural[units[type][column]!]!
  // A limit counts only while all columns before this one equal it. With the minimum 2026-05-20
  // the days start at 20 in May 2026, but at 1 in June. The first column has none before it, so a
  // given limit always binds it.
  const touches = (limit?: number[]) => limit?.slice(0, column).every((part, index) => part === parts[index])
  return [touches(min) ? min![column]! : low, touches(max) ? max![column]! : high]
}

/** The nearest parts that exist and lie within the limits: January 31 with the month moved is February 28. */
export function within(type: DateType, parts: number[], limits: Limits) {
  const result: number[] = []
  for (const [column, part] of parts.entries()) {
    // Takes the parts already corrected, not those given: for 2026-02-31 the range of days is that
    // of February 2026, and 31 becomes 28.
    const [low, high] = rangeOf(type, column, result, limits)
    result.push(Math.max(low, Math.min(high, part)))
  }
  return result
}

/**
 * The ranges depend on the parts before each column, so the columns must be made anew when the
 * year, month or another earlier part changes.
 */
export function columnsOf(type: DateType, parts: number[], limits: Limits) {
  const digits = type === 'duration' ? 1 : 2
  return units[type].map((unit, column) => {
    const [low, high] = rangeOf(type, column, parts, limits)
    // There is at least one row, even if the limits cross and high is below low; within settles on
    // the same low number then.
    return Array.from({ length: Math.max(0, high - low) + 1 }, (_, index) => ({
      text: `${String(low + index).padStart(digits, '0')}${unit}`,
      value: low + index,
    }))
  })
}
