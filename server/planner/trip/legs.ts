import type { Stay } from '../days/stay'
import type { Wish } from '../wish'
import type { Area } from './areas'
import { setImmediate } from 'node:timers/promises'
import { distance } from '@contract/records/point'
import { at } from '../days/clock'
import { seenWith } from '../days/habits'
import { planStay } from '../days/stay'
import { crossing } from './crossing'

export interface Leg { area: Area, days: number }

/** Packing, a train and another bed. */
const MOVE = 45

/** A day that takes more than this from a trip has next to nothing to see. */
const THIN = 55

/** What people set out on the first day at, having come that morning. */
const ARRIVE = at(10, 30)
/** Trains and planes home leave in the evening. */
const LEAVE = at(17, 30)
/** Who has only his evenings stays for the last one. */
const LATE = at(16)

/** The stay as a part of the whole trip: between whom one comes from and the way home. */
export function stayOf(legs: readonly Leg[], i: number, wish: Wish): Stay {
  const { area, days } = legs[i]!
  const before = legs.slice(0, i).reduce((sum, leg) => sum + leg.days, 0)
  const isDayTrip = legs.length === 1 && days === 1
  const { arrives = isDayTrip ? undefined : ARRIVE, leaves = isDayTrip || (wish.hours.after ?? 0) >= LATE ? undefined : LEAVE } = wish.hours
  const from = legs[i - 1]?.area
  const all = legs.reduce((sum, leg) => sum + leg.days, 0)
  const dayOf = (on: number) => (on < 0 ? all + on : on) - before
  return {
    sights: area.sights,
    lodging: area.lodging,
    days,
    arrives: from ? at(9) + crossing(from, area).minutes : arrives,
    leaves: i === legs.length - 1 ? leaves : undefined,
    weekday: wish.season.weekday === undefined ? undefined : (wish.season.weekday + before) % 7,
    idle: wish.limits.idle.map(dayOf),
    told: new Map([
      ...wish.longings.flatMap(({ places, on }) => on === undefined ? [] : [...places].map(sight => [seenWith(sight), dayOf(on)] as const)),
      ...wish.aims.flatMap(({ named, on }) => named.kind === 'sight' && on !== undefined ? [[seenWith(named.sight), dayOf(on)] as const] : []),
    ]),
  }
}

/** Weighs stays against each other; remembers, since the same ones come up again and again. */
export class Scales {
  readonly #known = new Map<string, number>()
  constructor(readonly wish: Wish) {}

  /** Weighs ahead what will be compared, and lets other requests have their turn meanwhile. */
  async prepare(areas: readonly Area[], most: number): Promise<void> {
    for (const area of areas) {
      for (let days = 1; days <= most; days++) {
        for (const isLast of areas.length > 1 ? [true, false] : [true]) {
          await setImmediate()
          this.worth(area, days, isLast)
        }
      }
    }
  }

  worth(area: Area, days: number, isLast = true): number {
    const key = `${area.city.code} ${area.name} ${area.sights.length} ${days} ${isLast}`
    const known = this.#known.get(key)
    if (known !== undefined)
      return known
    const { sights, lodging } = area
    const { worth } = planStay({ sights, lodging, days, arrives: ARRIVE, leaves: isLast ? LEAVE : undefined }, this.wish)
    this.#known.set(key, worth)
    return worth
  }

  /** How long the place keeps its promise: one more day would be emptier than the trip deserves. */
  enough(area: Area, most: number): number {
    let days = 1
    while (days < most && this.worth(area, days + 1) > this.worth(area, days) - THIN)
      days++
    return days
  }

  /** Shares the days out among the areas, each of which gets one at least. */
  share(areas: readonly Area[], days: number, move = MOVE): { legs: Leg[], worth: number } {
    const [area, ...others] = areas
    if (!area)
      return { legs: [], worth: 0 }
    if (!others.length)
      return { legs: [{ area, days }], worth: this.worth(area, days) }
    const shares = Array.from({ length: days - others.length }, (_, i) => {
      const rest = this.share(others, days - i - 1, move)
      return { legs: [{ area, days: i + 1 }, ...rest.legs], worth: this.worth(area, i + 1, false) + rest.worth - move }
    })
    return shares.reduce((best, next) => next.worth > best.worth ? next : best)
  }
}

/** The shortest way through all of them, from the first or from wherever one comes. */
export function inOrder(areas: readonly Area[], start: Area['city'] | undefined = areas[0]?.city): Area[] {
  const left = new Set(areas)
  const ordered: Area[] = []
  for (let place = start; left.size && place;) {
    const here = place
    const next = [...left].reduce((best, area) => distance(here, area.lodging) < distance(here, best.lodging) ? area : best)
    ordered.push(next)
    left.delete(next)
    place = next.city
  }
  return ordered
}
