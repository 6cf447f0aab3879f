import type { City } from '@contract/records/city'
import type { Wish } from '../wish'
import type { Area } from './areas'
import type { Scales } from './legs'
import { distance } from '@contract/records/point'
import { isInSeason } from '../days/habits'
import { inOrder } from './legs'

/** Farther apart for each day, two cities are two journeys. */
const REACH = 110_000
const [MOST_COMPARED, MOST_STOPS] = [8, 7]
/** Metres that one goes farther for a trip that is one point better. */
const WORTH_A_WAY = 40_000

const length = (areas: readonly Area[]) => areas.slice(1).reduce((sum, area, i) => sum + distance(areas[i]!.lodging, area.lodging), 0)

/** Of a large province, one part is a journey: the best known cities that lie together. */
export function bestKnown(pool: readonly Area[], { season, days = 6 }: Wish): Area[] {
  const fame = ({ sights }: Area) => sights.flatMap(sight => isInSeason(sight, season.month) ? [Math.max(0, sight.hot - 70) ** 2] : []).sort((a, b) => b - a).slice(0, 4).reduce((sum, hot) => sum + hot, 0)
  const [best, ...others] = pool.map(area => ({ area, fame: fame(area) })).sort((a, b) => b.fame - a.fame).map(({ area }) => area)
  return best ? [best, ...others.filter(({ lodging }) => distance(best.lodging, lodging) < days * REACH).slice(0, MOST_COMPARED - 1)] : []
}

export function bestStart(pool: readonly Area[], scales: Scales, days: number): Area {
  return pool.reduce((best, area) => scales.draw(area, Math.min(days, 3)) > scales.draw(best, Math.min(days, 3)) ? area : best)
}

/** Of a province, as many cities as make the trip better, with those that he named. */
export function widen(named: readonly Area[], pool: readonly Area[], scales: Scales, days: number): Area[] {
  const { wish } = scales
  const most = Math.min(MOST_STOPS, Math.max(Math.floor(days / 2), days - 4))
  let chosen = inOrder(named.length ? named : [bestStart(pool, scales, days)], wish.from)
  let worth = scales.share(chosen, days).worth
  while (chosen.length < most) {
    const options = pool.filter(area => !chosen.includes(area)).map((area) => {
      const order = shortest([...chosen, area], wish.from)
      return { order, worth: scales.share(order, days).worth - length(order) / WORTH_A_WAY }
    })
    const best = options.sort((a, b) => b.worth - a.worth)[0]
    if (!best || best.worth <= worth)
      return chosen
    chosen = best.order
    worth = best.worth
  }
  return chosen
}

/** The way through all of them that is shortest. */
function shortest(areas: readonly Area[], from?: City): Area[] {
  return areas.map(area => inOrder(areas, from ?? area.lodging)).reduce((best, order) => length(order) < length(best) ? order : best)
}
