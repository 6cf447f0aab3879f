import type { Sight } from '../../services/gazetteer/tables'
import { distance } from '@contract/records/point'
import { stationLabels } from '../../services/labels'
import { isStroll, lodgings } from './habits'

/** Farther off, a place has no say in where to sleep. */
const FAR = 12_000

/** Rather in a lively street, unless that is far from it all. */
const LIVELY = 0.75

/** Where to stay: in the middle of what there is to see. */
export function lodgingOf(sights: readonly Sight[]): Sight {
  const known = sights.find(sight => lodgings.has(sight))
  const farness = (one: Sight) => (isStroll(one) ? LIVELY : 1) * sights.reduce((sum, other) => sum + other.hot ** 2 * Math.min(distance(one, other), FAR), 0)
  const places = sights.filter(({ label }) => !stationLabels.includes(label))
  return known ?? places.reduce((best, one) => farness(one) < farness(best) ? one : best)
}
