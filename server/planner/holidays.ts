import type { Feast } from '../services/gazetteer/tables'
import type { Wish } from './wish'
import { feasts } from '../services/gazetteer/tables'
import { asDate, todayAt } from './dates'
import { remembering } from './maps'

const lunar = new Intl.DateTimeFormat('en-u-ca-chinese', { month: 'numeric', day: 'numeric', timeZone: 'UTC' })
/** The old calendar takes its time, and a text can name 春节 on each of its days. */
const inOldCalendar = remembering((time: number) => lunar.format(time))
const all = feasts.map(feast => ({ ...feast, words: new RegExp(feast.words) }))

/** When everybody is free. */
const holidays = all.filter(({ to }) => to)

const number = (date: string) => date.split('/').reduce((sum, part) => sum * 100 + Number(part), 0)

function isOn(date: Date, { from, to, isLunar }: Pick<Feast, 'from' | 'to' | 'isLunar'>): boolean {
  const day = number(isLunar ? inOldCalendar(date.getTime()) : `${date.getUTCMonth() + 1}/${date.getUTCDate()}`)
  return day >= number(from) && day <= number(to)
}

/** The first day that is still to come of the holiday that the text names. */
export function holidayIn(text: string, today: number): number | undefined {
  const holiday = holidays.find(({ words }) => words.test(text))
  if (!holiday)
    return undefined
  let day = today
  while (!isOn(asDate(day), holiday))
    day++
  return day
}

/** The month of what the text names, be it a holiday, a season or a flower. */
export function monthIn(text: string, today: number): number | undefined {
  const holiday = holidayIn(text, today)
  const from = all.find(({ words }) => words.test(text))?.from.split('/')[0]
  return holiday ? asDate(holiday).getUTCMonth() + 1 : from === undefined ? undefined : Number(from)
}

/** 避开五一, 国庆后, 元旦前 aren't in the holidays. */
const isBeside = (text: string, { words }: typeof holidays[number]) => new RegExp(`(?:避开|错开|躲开|过完|不在|除了)[^，。]{0,2}(?:${words.source})|(?:${words.source})(?:假期|长假|节)?(?:刚?过|之?[前后]|以[前后]|结束)`).test(text)

/** The holiday in which the trip lies, by its dates or by its name. */
export function holidayOf({ text, season: { date } }: Wish, days: number): string | undefined {
  const dates = date ? Array.from({ length: days }, (_, i) => asDate(todayAt(date) + i)) : []
  return holidays.find(holiday => dates.length ? dates.some(date => isOn(date, holiday)) : holiday.words.test(text) && !isBeside(text, holiday))?.name
}

/** Everybody travels then: what to do about it. */
export function holidayText(wish: Wish, days: number): string[] {
  const name = holidayOf(wish, days)
  return name ? [`${name}假期人多，车票、住处和门票尽早订，路上和排队都留足时间`] : []
}
