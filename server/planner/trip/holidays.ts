import type { Wish } from '../wish'

const DAY = 86_400_000
const lunar = new Intl.DateTimeFormat('en-u-ca-chinese', { month: 'numeric', day: 'numeric', timeZone: 'UTC' })

/** The month and the day of the feast, or the first and the last one of its holidays. */
const holidays: { name: string, words: RegExp, from: string, to: string, isLunar?: boolean }[] = [
  { name: '元旦', words: /元旦|跨年/, from: '1/1', to: '1/3' },
  { name: '春节', words: /春节|过年|大年|正月/, from: '1/1', to: '1/7', isLunar: true },
  { name: '清明', words: /清明/, from: '4/4', to: '4/6' },
  { name: '五一', words: /五一|劳动节/, from: '5/1', to: '5/5' },
  { name: '端午', words: /端午/, from: '5/4', to: '5/6', isLunar: true },
  { name: '中秋', words: /中秋/, from: '8/14', to: '8/16', isLunar: true },
  { name: '国庆', words: /国庆|十一(?![月点号日])/, from: '10/1', to: '10/7' },
]

const number = (date: string) => date.split('/').reduce((sum, part) => sum * 100 + Number(part), 0)
function isOn(date: Date, { from, to, isLunar }: typeof holidays[number]) {
  const day = number(isLunar ? lunar.format(date) : `${date.getUTCMonth() + 1}/${date.getUTCDate()}`)
  return day >= number(from) && day <= number(to)
}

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
