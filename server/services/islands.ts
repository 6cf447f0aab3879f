import type { Point } from '@contract/records/point'
import { distance } from '@contract/records/point'
import { islands as table } from './gazetteer/tables'

/** Lands that no road joins to the others, by boxes around them: south, north, west, east. */
const lands: [name: string, south: number, north: number, west: number, east: number][] = [
  ['日本', 30, 41.6, 129.4, 142.2],
  ['日本', 41.6, 45.6, 139.3, 146],
  ['琉球', 24, 30, 122.9, 131],
  ['台湾', 21.8, 25.4, 119.9, 122.1],
  ['菲律宾', 5, 19.5, 117, 127],
  ['婆罗洲', -4.3, 7.2, 108.8, 119.3],
  ['爪哇和巴厘', -11, -5.5, 105, 127],
  ['斯里兰卡', 5.8, 9.9, 79.6, 82],
  ['马尔代夫', -1, 7.3, 72.5, 74],
  ['塞班和关岛', 13, 16, 144, 146.2],
  ['大洋洲', -48, -10.5, 112, 179.9],
]

function landOf({ latitude, longitude }: Point) {
  return lands.find(([, south, north, west, east]) => latitude > south && latitude < north && longitude > west && longitude < east)?.[0]
}

/** Nobody walks, drives or rides there. */
export const isOverSea = (from: Point, to: Point) => landOf(from) !== landOf(to)

export interface Boat {
  pier: Point & { name: string }
  /** With the wait at the pier. */
  minutes: number
  price: number
}

/** Islands near the coast, and in lakes, with their boats. */
const islands = [...new Set(table.map(({ name }) => name))].map((name) => {
  const rows = table.filter(row => row.name === name)
  const boats = rows.map(({ pier, pierLatitude, pierLongitude, minutes, price }): Boat => ({ pier: { name: pier, latitude: pierLatitude, longitude: pierLongitude }, minutes, price }))
  return { name, latitude: rows[0]!.latitude, longitude: rows[0]!.longitude, metres: rows[0]!.km * 1000, boats }
})
type Island = typeof islands[number]

const known = new WeakMap<Point, { island?: Island }>()

export function islandOf(point: Point): Island | undefined {
  let found = known.get(point)
  if (!found)
    known.set(point, found = { island: islands.find(island => Math.abs(island.latitude - point.latitude) < 0.1 && distance(island, point) < island.metres) })
  return found.island
}

/** The boats between the two, each of which leaves `from` or lands there; none where both stand on the same ground. */
export function boatsBetween(from: Point, to: Point): { boats: readonly Boat[], isOut: boolean } | undefined {
  const [start, end] = [islandOf(from), islandOf(to)]
  // Some go straight from one island to the other.
  const straight = start && end && start !== end ? [start, end].map((one, i) => one.boats.filter(({ pier }) => islandOf(pier) === [end, start][i])) : []
  const found = straight.findIndex(boats => boats.length)
  if (found >= 0)
    return { boats: straight[found]!, isOut: found === 1 }
  return start === end ? undefined : end ? { boats: end.boats, isOut: true } : { boats: start!.boats, isOut: false }
}
