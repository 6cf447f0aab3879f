import type { Point } from '@contract/records/point'
import type { Boat } from '../../services/islands'
import { distance } from '@contract/records/point'
import { leastByRoad } from '../../services/divides'
import { boatsBetween } from '../../services/islands'
import { overLand } from '../../services/mountains'
import { rememberingBoth } from '../maps'
import { ends } from './habits'

/** People walk this far without thinking of a car. */
export const STROLL = 1300

/** A first reckoning of the way, for comparing thousands of days; the real ways are asked for once the days stand. */
export const ride = rememberingBoth(reckon)

function reckon(start: Point, to: Point): number {
  const from = ends.get(start) ?? start
  const boat = boatFor(from, to)
  if (boat)
    return boat.minutes + boat.road
  const metres = distance(from, to)
  const km = Math.min(metres, 30_000) / 1000 * 1.25 + Math.max(0, metres - 30_000) / 1000 * 1.1
  if (metres < STROLL)
    return km * 13
  return Math.max(leastByRoad(from, to), overLand(from, to) ?? 10 + Math.min(km, 10) * 2.2 + Math.min(Math.max(km - 10, 0), 40) * 1.1 + Math.max(km - 50, 0) * 0.67)
}

/** The boat to an island or from there, with the minutes to its pier, or from it. */
export function boatFor(from: Point, to: Point): Boat & { road: number, isOut: boolean } | undefined {
  const { boats, isOut = false } = boatsBetween(from, to) ?? {}
  return boats?.map(boat => ({ ...boat, isOut, road: isOut ? ride(from, boat.pier) : ride(boat.pier, to) }))
    .reduce((best, boat) => boat.minutes + boat.road < best.minutes + best.road ? boat : best)
}

/** At 15 km an hour. */
export const cycle = (from: Point, to: Point) => Math.max(leastByRoad(from, to) * 2.5, distance(from, to) / 1000 * 5)
