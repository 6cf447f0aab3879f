import type { Frame } from './frame'
import type { Stop } from './stops'
import { isAlike } from './frame'
import { timetable } from './timetable'
import { crowdCost } from './troubles'

/** A day with its visits. */
export interface Day {
  frame: Frame
  stops: readonly Stop[]
  /** A letter for each of them. */
  name: string
  worth: number
  /** The same day with one more stop at its best position, or as it was where that doesn't help. */
  grown?: Map<Stop, Day>
}

/** By so much a visit can be shorter, or end later than the door shuts. */
const SLACK = 30

/** Besides what it is worth itself, one place more can save a day from being over early by about this. */
const FILLS = 30

/** Whoever has seen the other one by then finds the door shut: no such order needs to be tried. */
const isShutAfter = (stop: Stop, other: Stop) => other.opens + other.minutes + stop.minutes > stop.closes + SLACK

/** The days that were tried with these stops: each is reckoned once, for however many stays. */
export class KnownDays {
  readonly #known = new Map<Frame, Map<string, Day>>()
  readonly #ids: ReadonlyMap<Stop, string>

  /** Where stays are merely compared, good days will do, though they may not be the best. */
  constructor(readonly stops: readonly Stop[], readonly isRough = false) {
    this.#ids = new Map(stops.map((stop, i) => [stop, String.fromCharCode(i)]))
  }

  /** The first frame that is like this one: what one of them is worth with its visits, the other is, too. */
  likeOf(frame: Frame): Frame {
    const like = [...this.#known.keys()].find(other => isAlike(frame, other, this.stops)) ?? frame
    this.#known.set(like, this.#known.get(like) ?? new Map())
    return like
  }

  /** Of a frame that `likeOf` gave. */
  with(frame: Frame, stops: readonly Stop[], worth?: number): Day {
    let key = ''
    for (const stop of stops)
      key += this.#ids.get(stop)
    const known = this.#known.get(frame)!
    let day = known.get(key)
    if (!day)
      known.set(key, day = { frame, stops, name: key, worth: worth ?? timetable(stops, frame) })
    return day
  }

  grow(day: Day, stop: Stop): Day {
    day.grown ??= new Map()
    let grown = day.grown.get(stop)
    if (!grown)
      day.grown.set(stop, grown = this.#grow(day, stop))
    return grown
  }

  #grow(day: Day, stop: Stop): Day {
    const { stops, frame } = day
    const until = stops.findIndex(other => isShutAfter(stop, other))
    const last = until < 0 ? stops.length : until
    let best = Math.min(stops.findLastIndex(other => isShutAfter(other, stop)) + 1, last)
    const order = stops.toSpliced(best, 0, stop)
    // One place too many can't but spoil the day, whenever it would be seen.
    if (crowdCost(order, frame) - crowdCost(stops, frame) > stop.worth + FILLS)
      return day
    let worth = timetable(order, frame, day.worth)
    for (let position = best + 1; position <= last; position++) {
      order[position - 1] = order[position]!
      order[position] = stop
      const next = timetable(order, frame, Math.max(worth, day.worth))
      if (next > worth) {
        best = position
        worth = next
      }
    }
    return worth > day.worth ? this.with(frame, stops.toSpliced(best, 0, stop), worth) : day
  }
}
