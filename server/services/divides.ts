import type { Point } from '@contract/records/point'

/** What no road crosses: ridges, lakes and straits, by lines of latitudes and longitudes, and the minutes that the way round takes at least, or the ferry. */
const divides: [name: string, minutes: number, line: string, isSea?: boolean][] = [
  ['四姑娘山和毕棚沟之间', 280, '31.2,102.72 31.2,103.05'],
  ['唐布拉和那拉提之间', 150, '43.5,82.6 43.5,84.8'],
  ['独库公路北段', 230, '43.9,83.9 43.9,85.4'],
  ['独库公路南段，大龙池以北', 210, '42.65,82.8 42.65,84.6'],
  ['独库公路南段，大龙池以南', 100, '42.3,82.5 42.3,83.8'],
  ['喀什和白沙湖之间', 180, '39.45,74.6 38.75,75.9'],
  ['慕士塔格和塔什库尔干之间', 110, '38.1,74.5 38.1,75.9'],
  ['那拉提和巴音布鲁克之间', 100, '43.17,83.4 43.17,84.8'],
  ['巴音布鲁克和乌鲁木齐之间', 480, '42.9,86 43.7,86'],
  ['赛里木湖和伊宁之间', 90, '44.2,80.5 44.2,81.6'],
  ['伊宁和昭苏之间', 200, '43.4,81.13 43.4,81.45'],
  ['伊宁和夏塔之间', 270, '43.4,80.3 43.4,81.13'],
  ['禾木和喀纳斯之间', 130, '48.47,87.25 49,87.25'],
  ['祁连山', 170, '38.75,99.3 38.3,100.75'],
  ['稻城亚丁和香格里拉之间', 420, '28.75,99.75 27.85,100.65'],
  ['稻城亚丁和泸沽湖之间', 480, '28.3,100.35 28.2,101.2'],
  ['三清山和婺源之间', 100, '29,117.7 29.1,118.2'],
  ['洱海', 55, '25.95,100.14 25.8,100.205 25.62,100.25'],
  ['漓江，杨堤到阳朔', 45, '25.05,110.47 24.8,110.51'],
  ['青海湖', 120, '36.75,100.65 37,99.75'],
  ['太湖', 90, '31.38,120.15 31,120.2'],
  ['琼州海峡', 240, '20.17,109 20.17,111.5', true],
  ['渤海海峡', 420, '38.45,120.3 38.45,124', true],
]

const lines = divides.map(([, minutes, line, isSea = false]) => {
  const points = line.split(' ').map(point => point.split(',').map(Number) as [number, number])
  return { minutes, isSea, parts: points.slice(1).map((end, i) => [points[i]!, end] as const) }
})

type Spot = readonly [number, number]
/** On which side of the line the point lies. */
const side = (from: Spot, to: Spot, spot: Spot) => Math.sign((to[0] - from[0]) * (spot[1] - from[1]) - (to[1] - from[1]) * (spot[0] - from[0]))

function crossed(from: Point, to: Point) {
  const [start, end]: Spot[] = [[from.latitude, from.longitude], [to.latitude, to.longitude]]
  return lines.filter(({ parts }) => parts.some(([one, other]) => side(one, other, start!) !== side(one, other, end!) && side(start!, end!, one) !== side(start!, end!, other)))
}

/** Minutes that it takes by road at least, however near it looks: one ridge after the other. */
export const leastByRoad = (from: Point, to: Point) => crossed(from, to).reduce((sum, { minutes }) => sum + minutes, 0)

/** Trains end at the coast. */
export const isOverStrait = (from: Point, to: Point) => crossed(from, to).some(({ isSea }) => isSea)
