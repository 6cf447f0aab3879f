import type { City } from '@contract/records/city'
import type { Wish } from '../wish'
import type { Area } from './areas'
import type { Scales } from './legs'
import { distance } from '@contract/records/point'
import { isInSeason } from '../days/habits'
import { gateOf } from './gates'
import { inOrder } from './legs'

/** Farther apart for each day, two cities are two journeys. */
const REACH = 110_000
const [MOST_COMPARED, MOST_STOPS] = [8, 7]
/** Metres that one goes farther to begin at an airport that is one point better known. */
const REACHED = 20_000
const SMALL = 45
/** And for a trip that is one point better. */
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

/** Nobody wants to have been in 湖南 and not in 张家界. */
const renownOf = (areas: readonly Area[]) => areas.flatMap(({ sights }) => sights).reduce((sum, { hot }) => sum + Math.max(0, hot - 88) * 25, 0)

/** Of a province, as many cities as make the trip better, with those that he named. */
export function widen(named: readonly Area[], pool: readonly Area[], scales: Scales, days: number): Area[] {
  const { wish } = scales
  const most = Math.min(MOST_STOPS, Math.max(Math.floor(days / 2), days - 4))
  let chosen = inOrder(named.length ? named : [bestStart(pool, scales, days)], wish.from)
  let worth = scales.share(chosen, days).worth + renownOf(chosen)
  while (chosen.length < most) {
    const options = pool.filter(area => !chosen.includes(area)).map((area) => {
      const order = shortest([...chosen, area], wish.from)
      return { order, worth: scales.share(order, days).worth + renownOf(order) - length(order) / WORTH_A_WAY }
    })
    const best = options.sort((a, b) => b.worth - a.worth)[0]
    if (!best || best.worth <= worth)
      return chosen
    chosen = best.order
    worth = best.worth
  }
  return chosen
}

/** The way through all of them that is shortest, rather from where the large airport is. */
function shortest(areas: readonly Area[], from?: City): Area[] {
  const orders = areas.map(area => inOrder(areas, from ?? area.lodging))
  const detour = (order: readonly Area[]) => {
    const airport = gateOf(order[0]!, '机场')
    return length(order) - (airport?.city_code === order[0]!.city.code ? Math.max(airport.hot, SMALL) : SMALL) * REACHED
  }
  return orders.reduce((best, order) => detour(order) < detour(best) ? order : best)
}
