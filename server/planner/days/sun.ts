import type { Point } from '@contract/records/point'
import { at } from './clock'

const TILT = 0.409
const DAY = 24 * 60

/** Minutes by which the sun is behind the clock. */
const behind = (longitude: number) => (120 - longitude) * 4

/** When the sun sets there in the middle of the month. One clock holds from the coast to 喀什, where that is three hours later. */
export function sunset({ latitude, longitude }: Point, month: number): number {
  const height = -TILT * Math.cos(2 * Math.PI * (month - 0.17) / 12)
  const half = Math.acos(-Math.tan(latitude * Math.PI / 180) * Math.tan(height))
  return at(12) + half / (2 * Math.PI) * DAY + behind(longitude)
}

/** By so much it is light for longer than in the east and the middle of the country. */
export const laterThere = ({ longitude }: Point) => Math.max(0, behind(longitude) - 40)

export const sunrise = (place: Point, month: number) => 2 * (at(12) + behind(place.longitude)) - sunset(place, month)
