import type { Wish } from '../wish'
import { holidays, isOn } from '../holidays'

const DAY = 86_400_000

/** The holiday in which the trip lies, by its dates or by its name. */
export function holidayOf({ text, season: { date } }: Wish, days: number): string | undefined {
  const dates = date ? Array.from({ length: days }, (_, i) => new Date(date.getTime() + i * DAY)) : []
  return holidays.find(holiday => dates.length ? dates.some(date => isOn(date, holiday)) : holiday.words.test(text))?.name
}

/** Everybody travels then: what to do about it. */
export function holidayText(wish: Wish, days: number): string[] {
  const name = holidayOf(wish, days)
  return name ? [`${name}假期人多，车票、住处和门票尽早订，热门的地方一开门就去`] : []
}
