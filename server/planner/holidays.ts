import { asDate } from './dates'

const lunar = new Intl.DateTimeFormat('en-u-ca-chinese', { month: 'numeric', day: 'numeric', timeZone: 'UTC' })

interface Holiday { name: string, words: RegExp, from: string, to: string, isLunar?: boolean }

/** The month and the day of the feast, or the first and the last one of its holidays. */
export const holidays: Holiday[] = [
  { name: '元旦', words: /元旦|跨年/, from: '1/1', to: '1/3' },
  { name: '春节', words: /春节|过年|大年|正月|除夕|(?<![月年上读念子女孩娃他她是刚])初[一二三四五六七](?=$|[，。,\s去到至出回走在早晚就-])/, from: '1/1', to: '1/7', isLunar: true },
  { name: '清明', words: /清明(?!上河)/, from: '4/4', to: '4/6' },
  { name: '五一', words: /五一(?!广场|路|大道)|劳动节/, from: '5/1', to: '5/5' },
  { name: '端午', words: /端午/, from: '5/4', to: '5/6', isLunar: true },
  { name: '中秋', words: /中秋/, from: '8/14', to: '8/16', isLunar: true },
  { name: '国庆', words: /国庆|十一(?![月点号日天个])/, from: '10/1', to: '10/7' },
]

const number = (date: string) => date.split('/').reduce((sum, part) => sum * 100 + Number(part), 0)

export function isOn(date: Date, { from, to, isLunar }: Holiday): boolean {
  const day = number(isLunar ? lunar.format(date) : `${date.getUTCMonth() + 1}/${date.getUTCDate()}`)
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
