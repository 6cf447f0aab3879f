/*
 * Turns a written trip into the record of a plan. `toPlan` fills in defaults, wraps each entry and
 * its links as items, and puts the full card in place of a plan known by name. The dates come from
 * `midnight`, the picture from `coverOf`.
 */
import type { ItemValue, PlanCardRecord, PlanRecord } from '@contract/records/plan'
import type { Trip } from './guide'
import { blankDay, blankPlan, chainDates, newItem, newSubItem } from '@contract/records/plan'
import { pictures } from '../pictures/urls'
import { sights } from '../services/gazetteer/tables'

const day = 86400
const chinaTime = 8 * 3600

/** Unix seconds of midnight, so many days from now, where the app's users live. */
export function midnight(now: Date, daysAhead = 0): number {
  // Shifting by eight hours before rounding down makes the day change at midnight in China. At
  // 20:00 UTC on 1 January it is already 2 January there, and the result is 16:00 UTC on 1
  // January.
  const today = Math.floor((now.getTime() / 1000 + chinaTime) / day)
  return (today + daysAhead) * day - chinaTime
}

/** The plan as its author would save it; `cards` shows the plans that it speaks of. */
export function toPlan(trip: Trip, now: Date, cards: Map<string, PlanCardRecord>): PlanRecord {
  const { startsIn, cover, name, note, show = 'all', pass = '', copy = 'all', copyPrice = '', price = '' } = trip
  // Compared with undefined because 0 is a valid value and means today.
  const start = startsIn === undefined ? '' : midnight(now, startsIn)
  // A plan whose name has no card keeps the value it came with.
  const whole = (value: ItemValue): ItemValue => value.type === 'plan' ? { ...value, value: cards.get(value.value.name ?? '') ?? value.value } : value
  const days = trip.days.map(({ name, entries }) => ({
    ...blankDay(),
    name,
    componentList: entries.map(({ value, links }) => ({ ...newItem(whole(value)), link: links.map(link => newSubItem(whole(link))) })),
  }))
  return {
    ...blankPlan(),
    name,
    note,
    image: coverOf(trip, cover),
    day: days.length,
    plan_json: { list: chainDates(days, start), map: {} },
    show_status: show,
    pass,
    copy_group: copy,
    copy_price: copyPrice,
    price,
    plan_type: show === 'self' ? '5' : '9',
    start_time: start,
  }
}

function coverOf({ days }: Trip, cover: string | undefined): string {
  const places = days.flatMap(({ entries }) => entries).flatMap(({ value }) => value.type === 'location' ? [value] : [])
  // The place named by `cover` wins, then the first place of the trip. A sight outside the trip is
  // used only if neither gives a picture.
  const chosen = places.find(place => place.name === cover) ?? places[0]
  const elsewhere = sights.find(sight => sight.name === cover)
  return chosen?.img ?? pictures.place(elsewhere?.id ?? 1)
}
