import { asDate } from '../dates'
import { monthIn } from '../holidays'
import { numeral, readNumber } from '../numbers'

export interface Season {
  /** 1 to 12. */
  month: number
  /** Of the first day, 0 for Sunday; empty while nobody knows. */
  weekday?: number
  /** The first day, where the text tells it. */
  date?: Date
}

/** Days that go by their names are no farther off. */
const SOON = 14

/** Where the first day is known, so are its month and its weekday. */
export function readSeason(text: string, today: number, [day]: readonly number[]): Season {
  const monthOf = (day: number) => asDate(day).getUTCMonth() + 1
  const said = readNumber(text.match(new RegExp(`(${numeral})月`))?.[1] ?? '')
  // 上次冬天去的，这次夏天再去
  const feast = monthIn(text.split(/这[次回趟]/).at(-1)!, today) ?? monthIn(text, today)
  const month = said >= 1 && said <= 12 ? said : feast
  const weekday = day === undefined ? undefined : asDate(day).getUTCDay()
  // 圣诞去哈尔滨，周五出发: which Friday, nobody knows yet.
  const date = day === undefined || (month && month !== monthOf(day) && day - today < SOON) ? undefined : day
  return {
    month: date === undefined ? month ?? monthOf(today) : monthOf(date),
    date: date === undefined ? undefined : asDate(date),
    // 周末去，趵突泉留给周日: the weekend begins on Saturday.
    weekday: /周末|双休/.test(text) && !weekday ? 6 : weekday,
  }
}
