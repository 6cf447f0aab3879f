const HOUR = 3600
/** The server reckons in China's time. */
const CHINA = 8 * HOUR

/*
 * A time that somebody chooses is what the clocks around him show, and everybody reads the same, wherever his phone is.
 * It travels as the moment at which China's clocks show it.
 */

/** The moment that stands for what clocks show. */
export function fromClock(year: number, month: number, day: number, hour = 0, minute = 0): number {
  return Date.UTC(year, month - 1, day, hour, minute) / 1000 - CHINA
}

/** Year, month, day, hour and minute, as they were chosen. */
export function onClock(seconds: number): [year: number, month: number, day: number, hour: number, minute: number] {
  const shown = new Date((seconds + CHINA) * 1000)
  return [shown.getUTCFullYear(), shown.getUTCMonth() + 1, shown.getUTCDate(), shown.getUTCHours(), shown.getUTCMinutes()]
}

/** What this phone's clock shows at a moment, now if none is given, as if it had been chosen. */
export function clockAt(moment = Date.now() / 1000): number {
  return Math.round(moment) - new Date(moment * 1000).getTimezoneOffset() * 60 - CHINA
}

/** When this phone's clock shows what was chosen. */
export function momentOf(chosen: number): number {
  const [year, month, day, hour, minute] = onClock(chosen)
  return new Date(year, month - 1, day, hour, minute).getTime() / 1000
}

/** Noon of the day that a date stands for. It was midnight where it was chosen: in China mostly, else the nearest midnight here is meant. */
export function noonOf(date: number): number {
  const [year, month, day, hour, minute] = onClock(date)
  return hour || minute ? date + 12 * HOUR : new Date(year, month - 1, day, 12).getTime() / 1000
}
