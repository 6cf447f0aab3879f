import { dateText } from '../timeText'

const DAY = 86_400_000
const DAYS = 7

/** The hours at which buyers come or the merchant does. */
export const TIMES = Array.from({ length: 19 }, (_, i) => `${String(9 + Math.floor(i / 2)).padStart(2, '0')}:${i % 2 ? '30' : '00'}`)

/** The days to choose from, tomorrow first. */
export function daysToCome(now = Date.now()): { value: string, title: string }[] {
  return Array.from({ length: DAYS }, (_, i) => {
    const value = dateText(now + (i + 1) * DAY)
    const [, month, day] = value.split('-').map(Number)
    const weekday = '日一二三四五六'[new Date(value).getUTCDay()]
    return { value, title: `${month}月${day}日 周${weekday}` }
  })
}
