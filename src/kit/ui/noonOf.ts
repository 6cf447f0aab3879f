const HOUR = 3600

/** Noon of the day that a date stands for. It was midnight where it was chosen: in China mostly, else the nearest midnight here is meant. */
export function noonOf(date: number): number {
  const inChina = date + 8 * HOUR
  if (inChina % (24 * HOUR))
    return date + 12 * HOUR
  const day = new Date(inChina * 1000)
  return new Date(day.getUTCFullYear(), day.getUTCMonth(), day.getUTCDate(), 12).getTime() / 1000
}
