import type { Feast } from '../services/gazetteer/tables'
import { feasts } from '../services/gazetteer/tables'
import { asDate } from './dates'
import { remembering } from './maps'

const lunar = new Intl.DateTimeFormat('en-u-ca-chinese', { month: 'numeric', day: 'numeric', timeZone: 'UTC' })
/** The old calendar takes its time, and a text can name 春节 on each of its days. */
const inOldCalendar = remembering((time: number) => lunar.format(time))
const all = feasts.map(feast => ({ ...feast, words: new RegExp(feast.words) }))

/** When everybody is free. */
export const holidays = all.filter(({ to }) => to)

const number = (date: string) => date.split('/').reduce((sum, part) => sum * 100 + Number(part), 0)

export function isOn(date: Date, { from, to, isLunar }: Pick<Feast, 'from' | 'to' | 'isLunar'>): boolean {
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
