import { asDate } from '../dates'
import { holidayIn } from '../holidays'
import { numeral, readNumber } from '../numbers'
import { any } from '../words'

export interface Season {
  /** 1 to 12. */
  month: number
  /** Of the first day, 0 for Sunday; empty while nobody knows. */
  weekday?: number
  /** The first day, where the text tells it. */
  date?: Date
}

/** Holidays have their own table. */
const feasts: [words: string, month: number][] = [
  ['圣诞 平安夜', 12],
  ['寒假 冬天 冬季 滑雪 冰雪 看雪', 1],
  ['元宵', 2],
  ['樱花 油菜花 梅花', 3],
  ['春天 春季 踏青 牡丹', 4],
  ['暑假 夏天 夏季', 7],
  ['秋天 秋季', 10],
  ['红叶 银杏', 11],
]

/** Days that go by their names are no farther off. */
const SOON = 14

/** Where the first day is known, so are its month and its weekday. */
export function readSeason(text: string, today: number, [day]: readonly number[]): Season {
  const monthOf = (day: number) => asDate(day).getUTCMonth() + 1
  const said = readNumber(text.match(new RegExp(`(${numeral})月`))?.[1] ?? '')
  const feastIn = (text: string) => {
    const holiday = holidayIn(text, today)
    return holiday ? monthOf(holiday) : feasts.find(([words]) => new RegExp(any(words)).test(text))?.[1]
  }
  // 上次冬天去的，这次夏天再去
  const feast = feastIn(text.split(/这[次回趟]/).at(-1)!) ?? feastIn(text)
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
