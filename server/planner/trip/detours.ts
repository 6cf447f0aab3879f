import type { City } from '@contract/records/city'
import type { Named } from '../names'
import type { Wish } from '../wish'
import type { Area } from './areas'
import type { Leg } from './legs'
import { distance } from '@contract/records/point'
import { shortName } from '../../services/gazetteer/cities'
import { seenWith } from '../days/habits'
import { areaCalled, areaOfCity, baseFor, townFor } from './areas'
import { stayIn } from './told'

export const lengthOf = (stays: readonly { days: number }[]) => stays.reduce((sum, { days }) => sum + days, 0)

export const nameOf = (named: Named) => named.kind === 'city' ? shortName(named.city) : named.kind === 'sight' ? named.sight.name : named.kind === 'dish' ? '' : named.name

/** 都江堰 is no visit to 成都. */
const FAR = 40_000
const isIn = (area: Area, city: City) => area.city === city && distance(area.lodging, areaOfCity(city)!.lodging) < FAR

/** Whether one comes by there, or is there all the time: 四川 for 稻城亚丁. */
export function leadsTo(legs: readonly Leg[], named: Named): boolean {
  return legs.some(({ area }) => named.kind === 'region' ? named.cities.includes(area.city) : named.kind === 'city' ? isIn(area, named.city) : named.kind === 'sight' ? area.sights.includes(seenWith(named.sight)) : named.kind === 'town' && area.sights.includes(named.sights[0]!))
}

/** What a place takes that lies beside the round, and the metres that take a day from it. */
const DETOUR = 2
const DAY = 250_000

/** 广西6天，想去德天瀑布: a shorter round of the province, and from it to what he wants to see. */
export function withDetours(options: readonly Leg[][], wish: Wish, days: number): Leg[] | undefined {
  const tried = options.flatMap((legs) => {
    const missing = new Set(wish.aims.flatMap(({ named }) => leadsTo(legs, named) ? [] : named.kind === 'sight' ? [baseFor(named.sight) ?? townFor(named.sight)] : named.kind === 'city' || named.kind === 'town' ? [areaCalled(nameOf(named)) as Area | undefined ?? []].flat() : []))
    const longer = [...missing].reduce((round, area) => withStay(round, { area, days: stayIn(area, wish) ?? DETOUR, isHired: legs[0]!.isHired && area.name !== shortName(area.city) }), { legs, metres: 0 })
    return lengthOf(longer.legs) > days ? [] : [{ legs: longer.legs, worth: lengthOf(longer.legs) - longer.metres / DAY }]
  })
  return tried.sort((a, b) => b.worth - a.worth)[0]?.legs
}

interface Longer { legs: readonly Leg[], metres: number }

/** The stay where it makes the way longer by the least, rather at the end. The car of the round goes neither to a city beside it nor on from there. */
function withStay({ legs, metres }: Longer, stay: Leg): { legs: Leg[], metres: number } {
  const way = (one?: Area, other?: Area) => one && other ? distance(one.lodging, other.lodging) : 0
  const [from, to] = [legs[0]!.from, legs.at(-1)!.to]
  const ends = [from, ...legs.map(({ area }) => area), to]
  const detours = [...legs, stay].map((_, i) => way(ends[i], stay.area) + way(stay.area, ends[i + 1]) - way(ends[i], ends[i + 1]))
  const least = Math.min(...detours)
  const longer = legs.toSpliced(detours.lastIndexOf(least), 0, stay)
  return { metres: metres + least, legs: longer.map((leg, i) => ({ ...leg, isHired: leg.isHired && (longer[i - 1] !== stay || stay.isHired), from: i ? undefined : from, to: i < longer.length - 1 ? undefined : to })) }
}
