import type { DayStructure, ItemValue, PlanItemRecord, PlanItemType, SubItem } from './model'
import type { Seconds } from './values'
import { chainDates, copyItem } from './days'

// What an editor does to the days of a plan. Each step answers new days and leaves the given ones alone;
// what didn't change stays the same object. Where nothing changes, the given days come back themselves.
// Days and items are named by their ids: they may have moved since somebody looked at them.

type Days = readonly DayStructure[]
type Item = PlanItemRecord | SubItem

/** A top-level item of a day; with `inner`, an item inside it: linked to a place, or an entry of a group. */
export interface ItemAddress {
  item: string
  inner?: string
}

/** Where new items go: at the end of a day or before one of its items; with `parent`, among what is inside that item. */
export interface Slot {
  day: string
  parent?: string
  before?: string
}

/** What is linked to a place, or the entries of a group. */
export function innerItems(item: PlanItemRecord): SubItem[] {
  return item.type === 'type' ? item.value.list : item.link
}

function withInner(item: PlanItemRecord, list: SubItem[]): PlanItemRecord {
  return item.type === 'type' ? { ...item, value: { ...item.value, list } } : { ...item, link: list }
}

export function findItem(days: Days, { item: id, inner }: ItemAddress): { day: DayStructure, item: PlanItemRecord, inner?: SubItem } | undefined {
  for (const day of days) {
    const item = day.componentList.find(({ temp_id }) => temp_id === id)
    const found = inner && item ? innerItems(item).find(({ temp_id }) => temp_id === inner) : undefined
    if (item && (!inner || found))
      return { day, item, inner: found }
  }
}

function mapOne<Row extends { temp_id: string }>(rows: readonly Row[], id: string, change: (row: Row) => Row): Row[] {
  const at = rows.findIndex(({ temp_id }) => temp_id === id)
  const row = rows[at]
  const changed = row && change(row)
  return changed && changed !== row ? rows.toSpliced(at, 1, changed) : rows as Row[]
}

function changeItems(days: Days, day: string, change: (items: PlanItemRecord[]) => PlanItemRecord[]): DayStructure[] {
  return mapOne(days, day, (found) => {
    const componentList = change(found.componentList)
    return componentList === found.componentList ? found : { ...found, componentList }
  })
}

/** Changes the list in which an item stands, be it a day's or another item's. */
function changeList(days: Days, address: ItemAddress, change: <Row extends Item>(list: Row[], at: number) => Row[]): DayStructure[] {
  const found = findItem(days, address)
  if (!found)
    return days as DayStructure[]
  return changeItems(days, found.day.temp_id, (items) => {
    if (!found.inner)
      return change(items, items.indexOf(found.item))
    const inner = innerItems(found.item)
    const changed = change(inner, inner.indexOf(found.inner))
    return changed === inner ? items : mapOne(items, address.item, item => withInner(item, changed))
  })
}

function insertBefore<Row extends Item>(list: readonly Row[], before: string | undefined, rows: Row[]): Row[] {
  const at = list.findIndex(({ temp_id }) => temp_id === before)
  return list.toSpliced(at < 0 ? list.length : at, 0, ...rows)
}

/** What a group can draw. */
export const inGroups: readonly PlanItemType[] = ['location', 'delicacy', 'bigImg']

/** Puts items into a day, or into one of its items: there, what is linked to them comes right behind them, as far as it has room. */
export function insertItems(days: Days, { day, parent, before }: Slot, items: PlanItemRecord[]): DayStructure[] {
  if (!items.length)
    return days as DayStructure[]
  return changeItems(days, day, list => parent
    ? mapOne(list, parent, item => withInner(item, insertBefore(innerItems(item), before, items.flatMap(one => toInner(one, item)))))
    : insertBefore(list, before, items))
}

function toInner({ link, ...item }: PlanItemRecord, holder: PlanItemRecord): SubItem[] {
  return [item, ...link.filter(({ value }) => holder.type !== 'type' || inGroups.includes(value.type))]
}

export function changeValue(days: Days, address: ItemAddress, value: ItemValue): DayStructure[] {
  return changeList(days, address, (list, at) => list.with(at, { ...list[at]!, value }))
}

export function removeItem(days: Days, address: ItemAddress): DayStructure[] {
  return changeList(days, address, (list, at) => list.toSpliced(at, 1))
}

/** Moves an item among its neighbours, by so many places or as far as it goes. */
export function shiftItem(days: Days, address: ItemAddress, places: number): DayStructure[] {
  return changeList(days, address, (list, at) => {
    const to = Math.min(Math.max(at + places, 0), list.length - 1)
    return to === at ? list : list.toSpliced(at, 1).toSpliced(to, 0, list[at]!)
  })
}

/** Puts a copy with ids of its own behind an item. */
export function duplicateItem(days: Days, address: ItemAddress): DayStructure[] {
  return changeList(days, address, (list, at) => list.toSpliced(at + 1, 0, copyItem(list[at]!)))
}

/** Makes an inner item one of the day's own, right behind the one that held it. */
export function promoteItem(days: Days, address: ItemAddress): DayStructure[] {
  const found = findItem(days, address)
  if (!found?.inner)
    return days as DayStructure[]
  const own = { ...found.inner, link: [] } as PlanItemRecord
  return changeItems(removeItem(days, address), found.day.temp_id, list =>
    list.toSpliced(list.findIndex(({ temp_id }) => temp_id === address.item) + 1, 0, own))
}

export function moveToDay(days: Days, item: string, day: string): DayStructure[] {
  const found = findItem(days, { item })
  if (!found || found.day.temp_id === day || !days.some(({ temp_id }) => temp_id === day))
    return days as DayStructure[]
  return insertItems(removeItem(days, { item }), { day }, [found.item])
}

/** Puts items of a day into the given order. They take each other's places; all others stay where they are. */
export function orderItems(days: Days, day: string, order: readonly string[]): DayStructure[] {
  return changeItems(days, day, (list) => {
    const byId = new Map(list.map(item => [item.temp_id, item]))
    const ordered = [...new Set(order)].flatMap(id => byId.get(id) ?? [])
    const moving = new Set(ordered)
    return list.some(item => moving.has(item)) ? list.map(item => moving.has(item) ? ordered.shift()! : item) : list
  })
}

/** Puts the days into the given order, and those that it doesn't name behind them. Where the first day has a date, dates stay with the places and not with the days. */
export function orderDays(days: Days, order: readonly string[]): DayStructure[] {
  const first = days[0]?.date || ''
  const places = new Map(order.map((id, at) => [id, at]))
  const placeOf = ({ temp_id }: DayStructure) => places.get(temp_id) ?? order.length
  const sorted = days.toSorted((a, b) => placeOf(a) - placeOf(b))
  return first === '' ? sorted : chainDates(sorted, first)
}

export function changeDay(days: Days, day: string, change: { name?: string, date?: Seconds }): DayStructure[] {
  return mapOne(days, day, found => ({ ...found, ...change }))
}

/** Where the first day has a date, the days behind take each other's: no hole is left, and one that somebody set stays. */
export function removeDay(days: Days, day: string): DayStructure[] {
  const left = days.filter(({ temp_id }) => temp_id !== day)
  return days[0]?.date ? left.map((one, at) => one.date === days[at]!.date ? one : { ...one, date: days[at]!.date }) : left
}

/**
 * Arranges the days as a page did with those that it was lent. What has changed since stays so, what is new
 * stands at the end of its day, and what is gone doesn't come back.
 */
export function arrangeDays(days: Days, lent: Days, arranged: Days): DayStructure[] {
  const known = new Set(lent.flatMap(day => [day, ...day.componentList]).map(({ temp_id }) => temp_id))
  const isNew = ({ temp_id }: { temp_id: string }) => !known.has(temp_id)
  // What somebody has put into a new day stays there.
  const items = new Map(days.flatMap(day => isNew(day) ? [] : day.componentList).map(item => [item.temp_id, item]))
  const wanted = new Map(arranged.map(({ temp_id, componentList }) => [temp_id, componentList.flatMap(item => items.get(item.temp_id) ?? (isNew(item) ? item : []))]))
  const now = days.map(day => isNew(day) ? day : { ...day, componentList: [...wanted.get(day.temp_id) ?? [], ...day.componentList.filter(isNew)] })
  // A day that is gone comes back with what was put into it.
  const back = arranged.map(day => ({ ...day, componentList: wanted.get(day.temp_id) ?? [] }))
    .filter(({ temp_id, componentList }) => componentList.length && !days.some(day => day.temp_id === temp_id))
  const isMoved = arranged.some(({ temp_id }, at) => temp_id !== lent[at]?.temp_id)
  const all = [...now, ...back]
  return isMoved || back.length ? orderDays(all, arranged.map(({ temp_id }) => temp_id)) : all
}
