import type { Sight } from '../../services/gazetteer/tables'
import { distance } from '@contract/records/point'
import { lodgings } from './habits'

const busy = ['街区', '古镇']

/** Farther off, a place has no say in where to sleep. */
const FAR = 12_000

/** Where to stay: a lively street in the middle of what there is to see. */
export function lodgingOf(sights: readonly Sight[]): Sight {
  const known = sights.find(sight => lodgings.has(sight))
  if (known)
    return known
  const streets = sights.filter(({ label }) => busy.includes(label))
  const farness = (one: Sight) => sights.reduce((sum, other) => sum + other.hot ** 2 * Math.min(distance(one, other), FAR), 0)
  return (streets.length ? streets : sights).reduce((best, one) => farness(one) < farness(best) ? one : best)
}
