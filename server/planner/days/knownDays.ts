import type { Stop } from './stops'
import type { Frame } from './timetable'
import { isAlike, timetable } from './timetable'

/** A day with its visits. */
export interface Day {
  frame: Frame
  stops: readonly Stop[]
  worth: number
  /** The same day with one more stop at its best position, or as it was where that doesn't help. */
  grown: Map<Stop, Day>
}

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
    const day = known.get(key) ?? { frame, stops, worth: worth ?? timetable(stops, frame), grown: new Map() }
    known.set(key, day)
    return day
  }

  grow(day: Day, stop: Stop): Day {
    const grown = day.grown.get(stop) ?? this.#grow(day, stop)
    day.grown.set(stop, grown)
    return grown
  }

  #grow(day: Day, stop: Stop): Day {
    const order = [stop, ...day.stops]
    let best = 0
    let worth = timetable(order, day.frame)
    for (let position = 1; position < order.length; position++) {
      order[position - 1] = order[position]!
      order[position] = stop
      const next = timetable(order, day.frame)
      if (next > worth) {
        best = position
        worth = next
      }
    }
    return worth > day.worth ? this.with(day.frame, day.stops.toSpliced(best, 0, stop), worth) : day
  }
}
