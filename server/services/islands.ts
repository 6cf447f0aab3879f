import type { Point } from '@contract/records/point'

/** Lands that no road joins to the others, by boxes around them: south, north, west, east. */
const islands: [name: string, south: number, north: number, west: number, east: number][] = [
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

function islandOf({ latitude, longitude }: Point) {
  return islands.find(([, south, north, west, east]) => latitude > south && latitude < north && longitude > west && longitude < east)?.[0]
}

/** Nobody walks, drives or rides there. */
export const isOverSea = (from: Point, to: Point) => islandOf(from) !== islandOf(to)
