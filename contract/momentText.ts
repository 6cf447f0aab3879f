const HOUR = 3_600_000
const DAY = 24 * HOUR
/** The clock of the app's users, wherever server and phone stand. */
const CHINA = 8 * HOUR

/** The day that it is there, such as 2027-05-01. */
export const chinaDay = (now = Date.now()) => new Date(now + CHINA).toISOString().slice(0, 10)

/** When something was said: the hour alone for today, more of the date the longer it is ago. */
export function momentText(time: number, now = Date.now()): string {
  const then = new Date(time + CHINA)
  const days = Math.floor((now + CHINA) / DAY) - Math.floor((time + CHINA) / DAY)
  const hour = then.toISOString().slice(11, 16)
  if (days < 2)
    return days === 1 ? `昨天 ${hour}` : hour
  const year = new Date(now + CHINA).getUTCFullYear() === then.getUTCFullYear() ? '' : `${then.getUTCFullYear()}年`
  return `${year}${then.getUTCMonth() + 1}月${then.getUTCDate()}日 ${hour}`
}
