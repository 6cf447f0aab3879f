import type { Wish } from '../wish'
import { holidays, isOn } from '../holidays'

const DAY = 86_400_000

/** 避开五一, 国庆后, 元旦前 aren't in the holidays. */
const isBeside = (text: string, { words }: typeof holidays[number]) => new RegExp(`(?:避开|错开|躲开|过完|不在|除了)[^，。]{0,2}(?:${words.source})|(?:${words.source})(?:假期|长假|节)?(?:刚?过|之?[前后]|以[前后]|结束)`).test(text)

/** The holiday in which the trip lies, by its dates or by its name. */
export function holidayOf({ text, season: { date } }: Wish, days: number): string | undefined {
  const dates = date ? Array.from({ length: days }, (_, i) => new Date(date.getTime() + i * DAY)) : []
  return holidays.find(holiday => dates.length ? dates.some(date => isOn(date, holiday)) : holiday.words.test(text) && !isBeside(text, holiday))?.name
}

/** Everybody travels then: what to do about it. */
export function holidayText(wish: Wish, days: number): string[] {
  const name = holidayOf(wish, days)
  return name ? [`${name}假期人多，车票、住处和门票尽早订，路上和排队都留足时间`] : []
}
