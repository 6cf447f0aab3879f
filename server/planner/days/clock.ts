/** Minutes of the day. */
export const at = (hours: number, minutes = 0) => hours * 60 + minutes

export function hourText(time: number): string {
  const minutes = Math.round(time)
  return `${String(Math.floor(minutes / 60) % 24).padStart(2, '0')}:${String(minutes % 60).padStart(2, '0')}`
}

export interface Hours {
  opens: number
  closes: number
  /** 0 for Sunday. */
  closedOn: readonly number[]
}

/** Such as 08:30-17:00（周一闭馆）, or the day alone; nothing for places without a door. */
export function readHours(text: string): Hours | undefined {
  const closedOn = [...text.matchAll(/周(.)闭/g)].map(([, day]) => '日一二三四五六'.indexOf(day!))
  const [, ...times] = text.match(/(\d+):(\d+)-(\d+):(\d+)/) ?? []
  if (!times.length && !closedOn.length)
    return undefined
  const [from = 9, fromMinutes = 0, to = 17, toMinutes = 0] = times.map(Number)
  return { opens: at(from, fromMinutes), closes: at(to, toMinutes), closedOn }
}
