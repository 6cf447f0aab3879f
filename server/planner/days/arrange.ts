import type { Sight } from '../../services/gazetteer/tables'
import type { Stop } from './stops'
import type { Frame } from './timetable'
import { timetable } from './timetable'
import { ride } from './travel'

/** Minutes on the road, after which one stays out there for the day. */
const DAY_OUT = 60

interface Day { stops: readonly Stop[], worth: number }

/** For so many days one does: one look from above, one fair, one piece of the Great Wall. */
const rare: Record<string, number> = { 高塔: 4, 大乐园: 4, 长城: 7 }

function kindOf({ name, label, price }: Sight): string {
  if (name.endsWith('长城'))
    return '长城'
  return label === '观景' && price >= 60 ? '高塔' : label === '乐园' && price >= 150 ? '大乐园' : label
}

/** The third temple in a row impresses nobody. */
function excess(kind: string, count: number, days: number): number {
  if (kind in rare)
    return Math.max(0, count - Math.ceil(days / rare[kind]!)) * 45
  return Math.max(0, count - days) * 9
}

function countKinds(days: readonly Day[]): Map<string, number> {
  const counts = new Map<string, number>()
  for (const { sight } of days.flatMap(day => day.stops).filter(stop => !stop.isAsked))
    counts.set(kindOf(sight), (counts.get(kindOf(sight)) ?? 0) + 1)
  return counts
}

function worthOf(days: readonly Day[]): number {
  const repeats = [...countKinds(days)].reduce((sum, [kind, count]) => sum + excess(kind, count, days.length), 0)
  return days.reduce((sum, day) => sum + day.worth, 0) - repeats
}

/**
 * Chooses from the places and spreads them over the days: each day stays in one part of the city,
 * visits come at their hour, and what would only tire is left out.
 */
export function arrange(stops: readonly Stop[], frames: readonly Frame[]): { days: (readonly Stop[])[], worth: number } {
  const dayOf = (i: number, stops: readonly Stop[]): Day => ({ stops, worth: timetable(stops, frames[i]!).worth })

  const known = new Map<string, Day>()
  /** The day with the stop at its best position. */
  function withStop(i: number, day: Day, stop: Stop): Day {
    const key = `${i} ${stop.sight.id} ${day.stops.map(({ sight }) => sight.id)}`
    const found = known.get(key) ?? Array.from({ length: day.stops.length + 1 }, (_, position) => dayOf(i, day.stops.toSpliced(position, 0, stop)))
      .reduce((best, next) => next.worth > best.worth ? next : best)
    known.set(key, found)
    return found
  }

  /** Adds what helps most, again and again, until nothing helps. */
  function fill(days: readonly Day[]): Day[] {
    const filled = [...days]
    const free = new Set(stops)
    filled.forEach(day => day.stops.forEach(stop => free.delete(stop)))
    const counts = countKinds(days)
    for (;;) {
      let best: { i: number, day: Day, stop: Stop, gain: number } | undefined
      for (const stop of free) {
        const kind = kindOf(stop.sight)
        const count = counts.get(kind) ?? 0
        const repeat = stop.isAsked ? 0 : excess(kind, count + 1, days.length) - excess(kind, count, days.length)
        for (const [i, old] of filled.entries()) {
          const day = withStop(i, old, stop)
          const gain = day.worth - old.worth - repeat
          if (gain > (best?.gain ?? 0.01))
            best = { i, day, stop, gain }
        }
      }
      if (!best)
        return filled
      filled[best.i] = best.day
      free.delete(best.stop)
      if (!best.stop.isAsked)
        counts.set(kindOf(best.stop.sight), (counts.get(kindOf(best.stop.sight)) ?? 0) + 1)
    }
  }

  const isFarFrom = (frame: Frame, { sight }: Stop) => ride(frame.from, sight) > DAY_OUT

  /** Every way to make room: some neighbouring visits taken out, a day or two emptied, two days exchanged, a day out begun, or two of them joined. */
  function* loosened(days: readonly Day[]): Generator<Day[]> {
    const free = stops.filter(stop => !days.some(day => day.stops.includes(stop)))
    for (const [i, { stops }] of days.entries()) {
      for (const stop of free.filter(stop => isFarFrom(frames[i]!, stop)))
        yield days.with(i, dayOf(i, [stop]))
      for (let size = 1; size <= 3; size++) {
        for (let position = 0; position + size <= stops.length; position++)
          yield days.with(i, dayOf(i, stops.toSpliced(position, size)))
      }
      for (let j = i + 1; j < days.length; j++) {
        yield days.with(i, dayOf(i, days[j]!.stops)).with(j, dayOf(j, stops))
        yield days.with(i, dayOf(i, [])).with(j, dayOf(j, []))
        // Two days out to neighbours become one.
        const [one, other] = [stops, days[j]!.stops].map(stops => stops.find(stop => isFarFrom(frames[i]!, stop)))
        if (one && other)
          yield days.with(i, dayOf(i, [one, other])).with(j, dayOf(j, days[j]!.stops.filter(stop => stop !== other)))
      }
    }
  }

  function better(days: readonly Day[]): Day[] | undefined {
    const worth = worthOf(days)
    for (const room of loosened(days)) {
      const next = fill(room)
      if (worthOf(next) > worth + 0.01)
        return next
    }
    return undefined
  }

  let days = fill(frames.map((_, i) => dayOf(i, [])))
  for (let next = better(days); next; next = better(days))
    days = next
  return { days: days.map(day => day.stops), worth: worthOf(days) }
}
