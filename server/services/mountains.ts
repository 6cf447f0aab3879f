import type { Point } from '@contract/records/point'

/** Lands where roads wind over passes and along gorges, by boxes around them: south, north, west, east, and what each end of a way adds to its time. */
const mountains: [name: string, south: number, north: number, west: number, east: number, more: number][] = [
  ['横断山和川西', 25.7, 34.2, 97.5, 103.6, 0.4],
  ['藏东南', 27.5, 32, 93.5, 97.5, 0.2],
  ['西藏', 27.2, 35, 78, 93.5, 0.2],
  ['哀牢山', 21.1, 24, 99, 103.5, 0.25],
  ['黔东南和黔南', 25.1, 27.3, 107.4, 109.7, 0.2],
  ['武陵山和大巴山', 27.8, 32.2, 108.6, 110.8, 0.1],
  ['天山', 42, 44.3, 81, 87, 0.2],
  ['阿尔泰山', 47.6, 49.2, 86, 90.5, 0.25],
]

const known = new WeakMap<Point, number>()

function slownessAt(point: Point): number {
  const { latitude, longitude } = point
  const more = known.get(point) ?? mountains.find(([, south, north, west, east]) => latitude > south && latitude < north && longitude > west && longitude < east)?.[5] ?? 0
  known.set(point, more)
  return more
}

/** How many times longer than in the plains a way takes. */
export const slowness = (from: Point, to: Point) => 1 + slownessAt(from) + slownessAt(to)
