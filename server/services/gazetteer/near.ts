import type { Point } from '@contract/records/point'
import { distance, radians } from '@contract/records/point'

const DEGREE = radians(1) * 6_371_000

/** Answers what stands nearest to a point, the nearest first, and how many metres away. */
export function nearestOf<Place extends Point>(places: readonly Place[]) {
  const fromSouth = places.toSorted((a, b) => a.latitude - b.latitude)
  return (point: Point, count = 1): { place: Place, metres: number }[] => {
    const found: { place: Place, metres: number }[] = []
    let [low, high] = [0, fromSouth.length]
    while (low < high) {
      const middle = (low + high) >> 1
      if (fromSouth[middle]!.latitude < point.latitude)
        low = middle + 1
      else
        high = middle
    }
    // From the point's own latitude outwards, until even straight north or south nothing can be nearer.
    const away = (at: number) => fromSouth[at] ? Math.abs(fromSouth[at].latitude - point.latitude) * DEGREE : Infinity
    for (let [south, north] = [low - 1, low]; ;) {
      const at = away(south) < away(north) ? south-- : north++
      const place = fromSouth[at]
      if (!place || (found.length === count && away(at) > found.at(-1)!.metres))
        return found
      const metres = distance(point, place)
      const before = found.findIndex(other => other.metres > metres)
      found.splice(before < 0 ? found.length : before, 0, { place, metres })
      found.length = Math.min(found.length, count)
    }
  }
}
