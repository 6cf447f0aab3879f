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
  closedOn?: number
}

/** Such as 08:30-17:00（周一闭馆）; nothing for places without a door. */
export function readHours(text: string): Hours | undefined {
  const [, from, fromMinutes, to, toMinutes] = text.match(/(\d+):(\d+)-(\d+):(\d+)/) ?? []
  if (!from)
    return undefined
  const [, day] = text.match(/周(.)闭/) ?? []
  return {
    opens: at(Number(from), Number(fromMinutes)),
    closes: at(Number(to), Number(toMinutes)),
    closedOn: day ? '日一二三四五六'.indexOf(day) : undefined,
  }
}
