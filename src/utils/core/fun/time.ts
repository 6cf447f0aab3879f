import dayjs from 'dayjs'
import { clockAt, noonOf, onClock } from '@/kit'

const two = (part: number) => String(part).padStart(2, '0')

/** Dates and times as the app shows and sends them: Unix seconds, and texts in the phone's own time. */
export const time = {
  /** The blank at the end belongs to the text. */
  timestampToDate: (seconds: number) => dayjs.unix(seconds).format('YYYY-MM-DD '),
  /** The day that a plan's date stands for, on phones in other time zones too. */
  dayOf: (date: number) => dayjs.unix(noonOf(date)).format('YYYY-MM-DD'),
  /** A time that somebody chose, as he chose it: 2026-05-01 14:28. */
  clockText(chosen: number) {
    const [year, month, day, hour, minute] = onClock(chosen)
    return `${year}-${two(month)}-${two(day)} ${two(hour)}:${two(minute)}`
  },
  /** Now, as if it had been chosen. */
  clockNow: () => clockAt(),
  timestampToTime: (seconds: number) => dayjs.unix(seconds).format('YYYY-MM-DD HH:mm:ss'),
  transdate: (text: string) => dayjs(text).valueOf() / 1000,
  /** Such as 2026-05-01, by the phone's own clock. */
  today: () => dayjs().format('YYYY-MM-DD'),
  /** Whether a plan's day is this one. */
  isToday: ({ date }: { date: number | '' }): boolean => date !== '' && time.dayOf(date) === time.today(),
  /** 10 characters are whole seconds, 13 are milliseconds. */
  nowtime: (length = 10) => String(Date.now()).slice(0, length),
  /** The day of the month `n` days ago. */
  getDateDay: (n: number) => dayjs().subtract(n * 24, 'hour').date(),
  /** The day of the month of this week's Monday (1) to Sunday (7). */
  getWeekToDay: (n: number) => dayjs().subtract((dayjs().day() + 6) % 7, 'day').add(n - 1, 'day').date(),
}
