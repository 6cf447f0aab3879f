import type { Point } from '@contract/records/point'
import type { Sight } from '../../services/gazetteer/tables'
import { distance } from '@contract/records/point'
import { overLand } from '../../services/mountains'
import { ends, islands } from './habits'

/** People walk this far without thinking of a car. */
export const STROLL = 1300
const FERRY = 45
/** Places farther apart don't lie on the same island. */
const ISLAND = 7000

/** Whether the way leads over water. */
export function isByBoat(from: Point, to: Point): boolean {
  const isIsland = islands.has(from as Sight)
  return isIsland !== islands.has(to as Sight) || (isIsland && distance(from, to) > ISLAND)
}

const known = new WeakMap<Point, WeakMap<Point, number>>()

/** A first reckoning of the way, for comparing thousands of days; the real ways are asked for once the days stand. */
export function ride(from: Point, to: Point): number {
  let ways = known.get(from)
  if (!ways)
    known.set(from, ways = new WeakMap())
  let minutes = ways.get(to)
  if (minutes === undefined)
    ways.set(to, minutes = reckon(from, to))
  return minutes
}

function reckon(start: Point, to: Point): number {
  const from = ends.get(start) ?? start
  const metres = distance(from, to)
  const km = Math.min(metres, 30_000) / 1000 * 1.25 + Math.max(0, metres - 30_000) / 1000 * 1.1
  const crossing = isByBoat(from, to) ? FERRY : 0
  if (metres < STROLL)
    return km * 13 + crossing
  return (overLand(from, to) ?? 10 + Math.min(km, 10) * 2.2 + Math.min(Math.max(km - 10, 0), 40) * 1.1 + Math.max(km - 50, 0) * 0.67) + crossing
}
