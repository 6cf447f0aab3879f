import type { DayStructure, PlanItemRecord, PlanRecord, SubItem } from './model'
import type { Seconds } from './values'
import { blankDay } from './blank'
import { getRandomFourteen } from './tempId'

const DAY_SECONDS = 86400

/** Dates the days one after another from the first date; without one, no day has a date. */
export function chainDates(days: DayStructure[], first: Seconds): DayStructure[] {
  return days.map((day, index) => ({ ...day, date: first === '' ? '' : first + index * DAY_SECONDS }))
}

/** The days that a new plan opens with. */
export function newDays(count: number, first: Seconds = ''): DayStructure[] {
  return chainDates(Array.from({ length: count }, () => blankDay()), first)
}

/** What a day is dated that follows this one; nothing where that has no date. */
export function dateAfter(day: DayStructure | undefined): Seconds {
  return day?.date ? day.date + DAY_SECONDS : ''
}

/** Adds days at the end, each dated the day after the one before it. */
export function appendDays(days: DayStructure[], count = 1): DayStructure[] {
  return [...days, ...newDays(count, dateAfter(days.at(-1)))]
}

export function dayTitle(day: Pick<DayStructure, 'name'>, index: number): string {
  return day.name || `第${index + 1}天`
}

/** The plan as it is sent: the days given, counted, and nothing of what the server once kept beside them. */
export function withDays<Plan extends PlanRecord>(plan: Plan, days: DayStructure[]): Plan {
  return { ...plan, day: days.length, plan_json: { list: days, map: {} } }
}

/** A copy of plain data that shares nothing with the original. */
export function deepCopy<Data>(data: Data): Data {
  return JSON.parse(JSON.stringify(data))
}

/** A deep copy with ids of its own, down to linked items and group entries. Ticks belong to the ids that they were set under. */
export function copyItem<Item extends PlanItemRecord | SubItem>(item: Item): Item {
  return renew(deepCopy(item))
}

function renew<Item extends PlanItemRecord | SubItem>(item: Item): Item {
  item.temp_id = getRandomFourteen()
  if ('link' in item)
    item.link.forEach(renew)
  if (item.type === 'type')
    item.value.list.forEach(renew)
  if (item.type === 'inventory')
    item.value.list.forEach((entry) => { entry.isOk = false })
  return item
}
