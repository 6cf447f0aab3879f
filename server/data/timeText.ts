import dayjs from 'dayjs'
import utc from 'dayjs/plugin/utc'

dayjs.extend(utc)

/** The clock of the app's users, wherever the server stands. */
const CHINA = 8
const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

export function dateText(time: Date | number): string {
  return dayjs(time).utcOffset(CHINA).format('YYYY-MM-DD')
}

export function minuteText(time: Date | number): string {
  return dayjs(time).utcOffset(CHINA).format('YYYY-MM-DD HH:mm')
}

/** How long ago something was, as lists tell it; a date after a week. */
export function timeText(time: Date | number, now = Date.now()): string {
  const passed = now - Number(time)
  if (passed < MINUTE)
    return '刚刚'
  if (passed < HOUR)
    return `${Math.floor(passed / MINUTE)}分钟前`
  if (passed < DAY)
    return `${Math.floor(passed / HOUR)}小时前`
  if (passed < 7 * DAY)
    return `${Math.floor(passed / DAY)}天前`
  return dateText(time)
}
