import type { Point } from '@contract/records/point'

/** What no road crosses: ridges, lakes and straits, by lines of latitudes and longitudes, and the minutes that the way round takes at least, or the ferry. */
const divides: [name: string, minutes: number, line: string, isSea?: boolean][] = [
  ['四姑娘山和毕棚沟之间', 280, '31.2,102.72 31.2,103.05'],
  ['唐布拉和那拉提之间', 150, '43.5,82.6 43.5,84.8'],
  ['那拉提和巴音布鲁克之间', 100, '43.17,83.4 43.17,84.8'],
  ['禾木和喀纳斯之间', 130, '48.47,87.25 49,87.25'],
  ['祁连山', 170, '38.75,99.3 38.3,100.75'],
  ['稻城亚丁和香格里拉之间', 420, '28.75,99.75 27.85,100.65'],
  ['稻城亚丁和泸沽湖之间', 480, '28.3,100.2 28.2,101.2'],
  ['洱海', 55, '25.95,100.14 25.8,100.205 25.62,100.25'],
  ['青海湖', 120, '36.75,100.65 37,99.75'],
  ['太湖', 90, '31.38,120.15 31,120.2'],
  ['琼州海峡', 240, '20.17,109 20.17,111.5', true],
  ['渤海海峡', 420, '38.45,120.3 38.45,124', true],
]

const parts = divides.flatMap(([, minutes, line, isSea = false]) => {
  const points = line.split(' ').map(point => point.split(',').map(Number) as [number, number])
  return points.slice(1).map((end, i) => ({ minutes, isSea, line: [points[i]!, end] as const }))
})

type Spot = readonly [number, number]
/** On which side of the line the point lies. */
const side = ([a, b]: Spot, [c, d]: Spot, [x, y]: Spot) => Math.sign((c - a) * (y - b) - (d - b) * (x - a))

function crossed(from: Point, to: Point) {
  const [start, end]: Spot[] = [[from.latitude, from.longitude], [to.latitude, to.longitude]]
  return parts.filter(({ line: [one, other] }) => side(one, other, start!) !== side(one, other, end!) && side(start!, end!, one) !== side(start!, end!, other))
}

/** Minutes that it takes by road at least, however near it looks. */
export const leastByRoad = (from: Point, to: Point) => Math.max(0, ...crossed(from, to).map(({ minutes }) => minutes))

/** Trains end at the coast. */
export const isOverStrait = (from: Point, to: Point) => crossed(from, to).some(({ isSea }) => isSea)
