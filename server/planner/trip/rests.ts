import type { Wish } from '../wish'
import type { Area } from './areas'
import type { End } from './crossing'
import type { Leg } from './legs'
import { distance } from '@contract/records/point'
import { cityAreas, farTowns } from './areas'
import { crossing, home } from './crossing'

/** So far from the middle of the way one looks for a town to sleep in. */
const BESIDE = 90_000
/** The middle of a large prefecture may lie much farther off than some of its towns. */
const FAR = 400_000

const fameOf = ({ sights }: Area) => Math.max(...sights.map(({ hot }) => hot))

/** Towns on the way, so that no part of it takes longer than he will drive a day. */
function restsBetween(from: End, to: End, most: number): Area[] {
  const parts = Math.ceil(crossing(from, to, 'own').minutes / most)
  return Array.from({ length: parts - 1 }, (_, i) => (i + 1) / parts).flatMap((part) => {
    const { latitude, longitude } = from.lodging
    const place = { latitude: latitude + (to.lodging.latitude - latitude) * part, longitude: longitude + (to.lodging.longitude - longitude) * part }
    const near = cityAreas.filter(({ lodging }) => distance(place, lodging) < FAR).flatMap(farTowns).filter(({ lodging }) => distance(place, lodging) < BESIDE)
    return near.length ? [near.reduce((best, area) => fameOf(area) > fameOf(best) ? area : best)] : []
  })
}

/** 每天开车别超过5小时: nights on the way there, between the stays and home, as long as each stay keeps a day. */
export function withRests(legs: readonly Leg[], { car, from }: Wish): Leg[] {
  if (!car?.most)
    return [...legs]
  const { most } = car
  let spare = legs.reduce((sum, { days }) => sum + days - 1, 0)
  const rest = (one: End | undefined, other: End): Leg[] => {
    const towns = one ? restsBetween(one, other, most) : []
    const taken = towns.length > spare ? [] : towns
    spare -= taken.length
    return taken.map(area => ({ area, days: 1 }))
  }
  const nights = legs.map((leg, i) => rest(legs[i - 1]?.area ?? leg.from ?? (from && home(from)), leg.area))
  const back = from ? rest(legs.at(-1)!.area, home(from)) : []
  const shorter = legs.map(leg => ({ ...leg }))
  for (let left = nights.flat().length + back.length; left > 0; left--)
    shorter.reduce((longest, leg) => leg.days > longest.days ? leg : longest).days--
  return [...shorter.flatMap((leg, i) => [...nights[i]!, leg]), ...back]
}
