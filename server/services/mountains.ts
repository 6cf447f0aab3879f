import type { Point } from '@contract/records/point'
import { distance } from '@contract/records/point'

/** Lands without motorways and jams, by boxes around them: south, north, west, east, and the minutes that a kilometre takes there, as the crow flies. */
const lands: [name: string, south: number, north: number, west: number, east: number, minutes: number][] = [
  ['横断山和川西', 25.7, 34.2, 97.5, 103.6, 1.9],
  ['岷山和陇南', 32, 34.2, 103.6, 105.4, 1.2],
  ['藏东南', 27.5, 32, 93.5, 97.5, 1.6],
  ['西藏', 27.2, 35, 78, 93.5, 1.3],
  ['哀牢山', 21.1, 24, 99, 103.5, 1.5],
  ['黔东南和黔南', 25.1, 27.3, 107.4, 109.7, 1.4],
  ['武陵山和大巴山', 27.8, 32.2, 108.6, 110.8, 1.2],
  ['伊犁河谷', 43, 44.1, 80, 84.2, 0.9],
  ['天山', 42, 44.3, 81, 87, 1.3],
  ['阿尔泰山', 47.6, 49.2, 86, 90.5, 1.5],
  ['新疆', 35, 49.5, 73.5, 96, 0.85],
  ['青海和河西走廊', 34.2, 42.5, 90, 103, 0.85],
  ['内蒙古西部', 39, 43, 99, 106, 0.85],
  ['呼伦贝尔和大兴安岭', 46.5, 53.6, 115, 127, 1],
]
/** Elsewhere there are motorways. */
const MOTORWAY = 0.75

/** Through the town and out of it. */
const TOWN = 10_000
const OUT = 35

const known = new WeakMap<Point, number>()

function paceAt(point: Point): number {
  const { latitude, longitude } = point
  const minutes = known.get(point) ?? lands.find(([, south, north, west, east]) => latitude > south && latitude < north && longitude > west && longitude < east)?.[5] ?? MOTORWAY
  known.set(point, minutes)
  return minutes
}

/** On a long way there are other lands between the two. */
const LONG = 400_000
function paceBetween(from: Point, to: Point): number {
  const parts = [1, 3, 5, 7].map(eighths => eighths / 8)
  return parts.reduce((sum, part) => sum + paceAt({ latitude: from.latitude + (to.latitude - from.latitude) * part, longitude: from.longitude + (to.longitude - from.longitude) * part }), 0) / parts.length
}

/** Minutes by car where the land tells them, and not the traffic; nothing within a town, and in the plains. */
export function overLand(from: Point, to: Point): number | undefined {
  const metres = distance(from, to)
  const ends = (paceAt(from) + paceAt(to)) / 2
  const pace = metres > LONG ? Math.min(ends, (ends + paceBetween(from, to)) / 2) : ends
  return ends > MOTORWAY && metres > TOWN ? OUT + (metres - TOWN) / 1000 * pace : undefined
}

/** How many times longer than in the plains a train takes. */
export const slowness = (from: Point, to: Point) => 1 + [from, to].reduce((sum, end) => sum + Math.max(0, paceAt(end) - 0.9) * 0.4, 0)
