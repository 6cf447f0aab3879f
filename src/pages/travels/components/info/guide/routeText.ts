/*
 * Writes the days of a plan as lines of text, with the names of all their food gathered at the
 * end. Days are numbered before one is picked out, then each is told by walking its items in
 * order, where a planned way counts only if its ends match the places on both sides of it. Food is
 * collected from the same chosen days, so a single day brings only its own.
 */
import type { DayStructure, ItemValue, PlanItemRecord, TrafficValue } from '@contract/records/plan'
import type { PlaceItem } from './layGuide'
import { dayTitle } from '@contract/records/plan'
import { time } from '@/utils/core/fun'

/** A plan as plain text for chats and notes: a line for each day's way, then what there is to eat. */
export function routeText(days: DayStructure[], dayCurrent = -1): string {
  // The index is taken before the filter, so the second day told alone is still 第2天.
  const told = days
    .map((day, index) => ({ day, index, items: day.componentList }))
    .filter(({ index }) => dayCurrent === -1 || index === dayCurrent)
  const lines = told.map(({ day, index, items }) => {
    const route = routeLine(items)
    if (route)
      return `${heading(day, index)}${route}\n`
    // Among all days an empty one leaves a blank line; told alone, it says that there is nothing.
    return dayCurrent === -1 ? '\n' : '无内容'
  })
  const foods = told.flatMap(({ items }) => items.flatMap(foodsOf))
  return lines.join('') + (foods.length ? `\n美食：${foods.join(',')}` : '')
}

function heading(day: DayStructure, index: number): string {
  return `${dayTitle(day, index)}${day.date ? `(${time.dayOf(day.date)} )` : ''}:`
}

function foodsOf({ type, value, link }: PlanItemRecord): string[] {
  // Food linked to a place counts too, but what is linked to an item of another type is not looked
  // at.
  const values: ItemValue[] = type === 'location' ? link.map(linked => linked.value) : [value]
  return values.flatMap(part => part.type === 'delicacy' ? part.list.map(food => food.name) : [])
}

/** Each place, joined to the next by the way that was planned between just these two. */
function routeLine(items: PlanItemRecord[]): string {
  let line = ''
  let last: PlaceItem | undefined
  let way: TrafficValue | undefined
  for (const item of items) {
    if (item.type === 'traffic') {
      // A later way replaces an earlier one, so only the last before a place is tried.
      way = item.value
    }
    else if (item.type === 'location') {
      if (last)
        line += way && leads(way, last, item) ? `->(✅${way.list[0]!.name}${way.list[0]!.time})->` : '->'
      line += `📍${item.value.name}`
      last = item
      // A way is used up by the next place, matching or not, and can't slip into a later stretch.
      way = undefined
    }
  }
  return line
}

function leads(way: TrafficValue, { value: from }: PlaceItem, { value: to }: PlaceItem): boolean {
  const ends = [[way.startLatitude, from.latitude], [way.startLongitude, from.longitude], [way.endLatitude, to.latitude], [way.endLongitude, to.longitude]]
  // Number makes '30' equal to 30. The length is checked because routeLine reads the first leg
  // without asking.
  return way.list.length > 0 && ends.every(([a, b]) => Number(a) === Number(b))
}
