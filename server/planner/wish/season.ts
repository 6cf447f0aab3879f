import { numeral, readNumber } from './numbers'

export interface Season {
  /** 1 to 12. */
  month: number
  /** The text tells when. */
  isTold: boolean
  /** Of the first day, 0 for Sunday; empty while nobody knows. */
  weekday?: number
}

const chinaTime = 8 * 3_600_000

const feasts: [RegExp, number][] = [
  [/元旦|寒假|冬天|冬季|跨年|滑雪|冰雪|看雪/, 1],
  [/春节|过年|元宵/, 2],
  [/樱花|油菜花|梅花/, 3],
  [/春天|春季|清明|踏青|牡丹/, 4],
  [/五一|劳动节/, 5],
  [/端午/, 6],
  [/暑假|夏天|夏季/, 7],
  [/中秋/, 9],
  [/国庆|十一(?!月|点)|秋天|秋季/, 10],
  [/红叶|银杏/, 11],
]

export function readSeason(text: string, now: Date): Season {
  const today = new Date(now.getTime() + chinaTime)
  const [, month, day] = text.match(new RegExp(`(${numeral})月(?:(${numeral})[日号])?`)) ?? []
  const said = month ? readNumber(month) : undefined
  const feast = feasts.find(([words]) => words.test(text))?.[1]
  const valid = said && said >= 1 && said <= 12 ? said : feast
  return {
    month: valid ?? today.getUTCMonth() + 1,
    isTold: valid !== undefined,
    weekday: day && said ? nextWeekday(today, said, readNumber(day)) : saidWeekday(text),
  }
}

/** Of the next time that the date comes round. */
function nextWeekday(today: Date, month: number, day: number): number {
  const year = today.getUTCFullYear()
  const date = new Date(Date.UTC(year, month - 1, day))
  return (date.getTime() < today.getTime() - 86_400_000 ? new Date(Date.UTC(year + 1, month - 1, day)) : date).getUTCDay()
}

function saidWeekday(text: string): number | undefined {
  if (/周末|双休/.test(text))
    return 6
  const [, named] = text.match(/(?:周|星期|礼拜)([一二三四五六日天])/) ?? []
  return named ? '日一二三四五六'.indexOf(named.replace('天', '日')) : undefined
}
