import type { DayStructure } from './model'

/** Whether two pieces of plain data say the same; in which order their fields stand doesn't count. */
export function isSame(a: unknown, b: unknown): boolean {
  if (a === b)
    return true
  if (typeof a !== 'object' || typeof b !== 'object' || !a || !b || Array.isArray(a) !== Array.isArray(b))
    return false
  const names = new Set([...Object.keys(a), ...Object.keys(b)])
  return [...names].every(name => isSame((a as Record<string, unknown>)[name], (b as Record<string, unknown>)[name]))
}

/** The same text for all plain data that says the same. */
export function textOf(data: unknown): string {
  return JSON.stringify(data, (_, value) => value && typeof value === 'object' && !Array.isArray(value)
    ? Object.fromEntries(Object.entries(value).sort(([a], [b]) => a < b ? -1 : 1))
    : value)
}

/** Days that were read anew, with the known objects for all that says the same. */
export function keepUnchanged(known: readonly DayStructure[], read: readonly DayStructure[]): DayStructure[] {
  const items = new Map(known.flatMap(day => day.componentList).map(item => [item.temp_id, item]))
  const days = new Map(known.map(day => [day.temp_id, day]))
  const keep = <Row extends { temp_id: string }>(row: Row, from: ReadonlyMap<string, Row>) => {
    const before = from.get(row.temp_id)
    return before && isSame(before, row) ? before : row
  }
  return read.map(day => keep({ ...day, componentList: day.componentList.map(item => keep(item, items)) }, days))
}
