import type { DayStructure } from './model'
import { chainDates, copyItem } from './days'

type Days = readonly DayStructure[]
type Rows = readonly { temp_id: string }[]

/** Whether two pieces of plain data say the same; in which order their fields stand doesn't count. */
export function isSame(a: unknown, b: unknown): boolean {
  if (a === b)
    return true
  if (typeof a !== 'object' || typeof b !== 'object' || !a || !b || Array.isArray(a) !== Array.isArray(b))
    return false
  const names = new Set([...Object.keys(a), ...Object.keys(b)])
  return [...names].every(name => isSame((a as Record<string, unknown>)[name], (b as Record<string, unknown>)[name]))
}

/** Days that were read anew, with the known objects for all that says the same. */
export function keepUnchanged(known: Days, read: Days): DayStructure[] {
  const items = new Map(known.flatMap(day => day.componentList).map(item => [item.temp_id, item]))
  const days = new Map(known.map(day => [day.temp_id, day]))
  const keep = <Row extends { temp_id: string }>(row: Row, from: ReadonlyMap<string, Row>) => {
    const before = from.get(row.temp_id)
    return before && isSame(before, row) ? before : row
  }
  return read.map(day => keep({ ...day, componentList: day.componentList.map(item => keep(item, items)) }, days))
}

const isSameDay = (a: DayStructure | undefined, b: DayStructure | undefined) => isSame(a && { ...a, date: '' }, b && { ...b, date: '' })

const idsOf = (rows: Rows) => rows.map(({ temp_id }) => temp_id)

/** The ids of both lists, in the order of the first; what stands in the second alone comes behind the one that it follows there. */
function joined(order: string[], other: string[]): string[] {
  const all = [...order]
  other.forEach((id, at) => {
    if (!all.includes(id))
      all.splice(at ? all.indexOf(other[at - 1]!) + 1 : 0, 0, id)
  })
  return all
}

/** Whether what stands in both lists follows each other in another way. */
function isReordered(before: Rows, after: Rows): boolean {
  const [old, now] = [idsOf(before), idsOf(after)]
  return !isSame(old.filter(id => now.includes(id)), now.filter(id => old.includes(id)))
}

/** Two days never have the same item: one that both sides put somewhere else stands twice, as two. */
function withOwnIds(days: Days): DayStructure[] {
  const seen = new Set<string>()
  return days.map((day) => {
    const items = day.componentList.map(item => seen.has(item.temp_id) ? copyItem(item) : (seen.add(item.temp_id), item))
    return isSame(items, day.componentList) ? day : { ...day, componentList: items }
  })
}

/** Whether each day is later than the one before it, be it by more than a day, or none has a date. */
function isInOrder(days: Days): boolean {
  const dates = days.map(({ date }) => Number(date))
  return dates.every((date, i) => !i || (date && dates[i - 1] ? date > dates[i - 1]! : date === dates[i - 1]))
}

/** A day to which both have done something, if neither has touched what the other did: each added, changed or removed other items, or one put them in order. */
function bothIn(old: DayStructure | undefined, own: DayStructure | undefined, other: DayStructure | undefined): DayStructure | undefined {
  if (!old || !own || !other)
    return undefined
  const [ordersHere, ordersThere] = [own, other].map(day => isReordered(old.componentList, day.componentList))
  if (ordersHere && ordersThere)
    return undefined
  let isClash = false
  function choose<Part>(before: Part, here: Part, there: Part): Part {
    if (isSame(before, here) || isSame(here, there))
      return there
    isClash ||= !isSame(before, there)
    return here
  }
  const [before, here, there] = [old, own, other].map(day => new Map(day.componentList.map(item => [item.temp_id, item])))
  const [first, second] = ordersHere ? [own, other] : [other, own]
  const componentList = joined(idsOf(first.componentList), idsOf(second.componentList)).flatMap(id => choose(before!.get(id), here!.get(id), there!.get(id)) ?? [])
  const fields = (Object.keys({ ...own, ...other }) as (keyof DayStructure)[]).filter(name => name !== 'componentList' && name !== 'date')
  const head = Object.fromEntries(fields.map(name => [name, choose(old[name], own[name], other[name])]))
  return isClash ? undefined : { ...own, ...head, componentList }
}

/** Days that two people have changed, as far as nobody has to choose. */
interface MergedDays {
  days: DayStructure[]
  /** Days in which both have changed the same, each in another way, as `prefer` has them in `days`: they are named by their ids. */
  clashes: string[]
}

/**
 * Brings two versions together that were made from the same days. What one side alone has changed, added,
 * removed or put elsewhere is taken from that side; where both did, it is taken from the preferred one.
 */
export function mergeDays(base: Days, mine: Days, theirs: Days, prefer: 'mine' | 'theirs' = 'mine'): MergedDays {
  const [before, here, there] = [base, mine, theirs].map(days => new Map(days.map(day => [day.temp_id, day])))
  const clashes: string[] = []
  const order = isReordered(base, mine) ? joined(idsOf(mine), idsOf(theirs)) : joined(idsOf(theirs), idsOf(mine))

  const days = order.flatMap((id) => {
    const [old, own, other] = [before!.get(id), here!.get(id), there!.get(id)]
    if (isSameDay(own, other) || isSameDay(old, own))
      return other ?? []
    if (isSameDay(old, other))
      return own ?? []
    const both = bothIn(old, own, other)
    if (both)
      return both
    clashes.push(id)
    return (prefer === 'mine' ? own : other) ?? []
  })

  const first = (isSame(base[0]?.date, mine[0]?.date) ? theirs : mine)[0]?.date ?? ''
  const kept = days.map((day) => {
    const [old, own, other] = [before!, here!, there!].map(version => version.get(day.temp_id))
    return { ...day, date: (own && own.date !== old?.date ? own : other ?? own)!.date }
  })
  const dated = isInOrder(kept) ? kept : chainDates(days, first)
  return { days: withOwnIds(dated.map((day, i) => day.date === days[i]!.date ? days[i]! : day)), clashes }
}
