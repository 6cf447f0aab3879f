import type { Wish } from '../wish'
import type { Area } from './areas'
import type { End } from './crossing'
import type { Leg } from './legs'
import { distance } from '@contract/records/point'
import { cityAreas, farTowns } from './areas'
import { A_DAY, crossing, home, isRented } from './crossing'

/** Mountains make one half longer than the other. */
const UNEVEN = 1.25
/** So far from the middle of the way one looks for a town to sleep in. */
const BESIDE = 90_000
/** The middle of a large prefecture may lie much farther off than some of its towns. */
const FAR = 400_000

const fameOf = ({ sights }: Area) => Math.max(...sights.map(({ hot }) => hot))

/** Towns on the way, so that no part of it takes longer than he will drive a day. */
function restsBetween(from: End, to: End, most: number): Area[] {
  const all = crossing(from, to, 'own').minutes
  const parts = Math.ceil(all / most)
  return Array.from({ length: parts - 1 }, (_, i) => (i + 1) / parts).flatMap((part) => {
    const { latitude, longitude } = from.lodging
    const place = { latitude: latitude + (to.lodging.latitude - latitude) * part, longitude: longitude + (to.lodging.longitude - longitude) * part }
    const isBetween = (area: Area) => crossing(from, area, 'own').minutes < all * part * UNEVEN && crossing(area, to, 'own').minutes < all * (1 - part) * UNEVEN
    const near = cityAreas.filter(({ lodging }) => distance(place, lodging) < FAR).flatMap(farTowns).filter(area => distance(place, area.lodging) < BESIDE && isBetween(area))
    return near.length ? [near.reduce((best, area) => fameOf(area) > fameOf(best) ? area : best)] : []
  })
}

/** 每天开车别超过5小时: nights on the way there, between the stays and home, as long as each stay keeps a day. Anybody else sleeps on a way home that takes longer than a day, if he didn't share out his days himself. */
export function withRests(legs: readonly Leg[], wish: Wish): Leg[] {
  const { car, from, aims } = wish
  const isOwn = from && car && !isRented(wish, legs[0]!.from ?? legs[0]!.area)
  if (!car?.most && (!isOwn || aims.some(({ named, days }) => days && named.kind !== 'region')))
    return [...legs]
  let spare = legs.reduce((sum, { days }) => sum + days - 1, 0)
  const rest = (one: End | undefined, other: End, most = car?.most, isLast = false): Leg[] => {
    const towns = one && most ? restsBetween(one, other, most) : []
    // He sleeps in the last one, and drives home the next day.
    const days = towns.length && isLast ? towns.length + 1 : towns.length
    const taken = days > spare ? [] : towns
    spare -= taken.length && days
    return taken.map((area, i) => ({ area, days: isLast && i === taken.length - 1 ? 2 : 1 }))
  }
  const nights = legs.map((leg, i) => rest(legs[i - 1]?.area ?? leg.from ?? (from && home(from)), leg.area))
  // Short stays rather lose a day to the road than two to a town that nobody asked for.
  const isLong = spare >= legs.length + 2
  const back = from ? rest(legs.at(-1)!.area, home(from), car?.most ?? (isLong ? A_DAY : undefined), true) : []
  const shorter = legs.map(leg => ({ ...leg }))
  for (let left = [...nights.flat(), ...back].reduce((sum, { days }) => sum + days, 0); left > 0; left--)
    shorter.reduce((longest, leg) => leg.days > longest.days ? leg : longest).days--
  return [...shorter.flatMap((leg, i) => [...nights[i]!, leg]), ...back]
}
