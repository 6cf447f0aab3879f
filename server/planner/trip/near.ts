import type { Sight } from '../../services/gazetteer/tables'
import type { Area } from './areas'
import type { Leg, Scales } from './legs'
import { distance } from '@contract/records/point'
import { seenWith } from '../days/habits'
import { ride } from '../days/travel'
import { baseFor, farTowns, narrowArea, townFor, townsOf } from './areas'
import { bestStart } from './region'

/** What can be seen from a place without sleeping elsewhere. */
const AROUND = 90_000
/** Minutes to a place that one rather sleeps at, and to what one sees in a day from the city that one named. */
const [FAR, OUTING] = [45, 105]
/** So many days one stays where one wanted to, though it be little. */
const SHORT = 3
/** Another room in the same city must be worth packing for. */
const REPACK = 220

/** Who names a place stays around it. In a city that takes a day to cross he sleeps there, and where he names none, in the best of its towns. */
export function inTowns(leg: Leg, scales: Scales, start: number): Leg[] {
  const { aims, from } = scales.wish
  const asked = [...new Set(aims.flatMap(({ named }) => named.kind === 'sight' ? [seenWith(named.sight)] : []))]
  // Nobody looks at his own town: 从成都出发，去平乐古镇.
  const { city, sights, lodging } = leg.area
  const away = asked.length && from?.code === city.code ? sights.filter(sight => asked.includes(sight) || (ride(lodging, sight) > FAR && asked.some(one => ride(one, sight) < OUTING))) : []
  if (away.length > asked.length)
    return [{ ...leg, area: narrowArea(leg.area, away) }]
  // 郑州三天，想看少林寺 is a day out from one bed.
  const isOuting = (sight: Sight) => !sights.includes(sight) || ride(lodging, sight) < OUTING
  if (asked.length && asked.every(isOuting) && aims.some(({ named }) => named.kind === 'city' && named.city === city))
    return [leg]
  const atBases = besideAsked(leg, asked, scales, start)
  if (atBases)
    return atBases
  const towns = townsOf(leg.area)
  const named = [...new Set(asked.filter(sight => sights.includes(sight)).map(sight => townFor(sight)))]
  const isLarge = farTowns(leg.area).length > 1
  if (named.length > 1)
    return isLarge && named.length <= leg.days ? scales.shareOut(named, leg.days, start, REPACK) : [leg]
  const town = towns.length > 1 ? named[0] ?? (isLarge ? bestStart(towns, scales, leg.days) : undefined) : undefined
  if (!town)
    return [leg]
  const near = narrowArea(town, sights.filter(sight => distance(sight, town.lodging) < AROUND))
  // It is called by the town of the bed, which may be the next one.
  const around = { ...near, name: towns.find(({ sights }) => sights.includes(near.lodging))?.name ?? near.name }
  return scales.fills(around, leg.days) ? [{ ...leg, area: around }] : [isLarge ? { ...leg, area: { ...around, sights } } : leg]
}

/** Who comes for a place in the country sleeps beside it, and in the city too where he asked for that or has days left for it. */
function besideAsked({ area, days }: Leg, asked: readonly Sight[], scales: Scales, start: number): Leg[] | undefined {
  const isFar = (sight: Sight) => ride(area.lodging, sight) > FAR
  const own = asked.filter(sight => area.sights.includes(sight))
  const isCityAsked = scales.wish.aims.some(({ named }) => named.kind === 'city' && named.city.code === area.city.code) || own.some(sight => !isFar(sight))
  const stays = [...new Set(own.filter(isFar).flatMap(sight => baseFor(sight) ?? (isCityAsked && farTowns(area).length > 1 ? townFor(sight) : [])))]
  if (!stays.length || days < 2)
    return undefined
  const [base] = stays
  if (!isCityAsked && stays.length === 1 && scales.fills(base!, days, undefined, false) && (days <= SHORT || scales.enough(base!, days) >= days - 1))
    return [{ area: base!, days }]
  const all = [...stays, ...isCityAsked || stays.length === 1 ? [area] : []]
  if (all.length > days)
    return undefined
  // Each place is seen from the bed that it lies next to.
  const isNext = (sight: Sight, { lodging }: Area) => all.every(other => distance(sight, other.lodging) >= distance(sight, lodging))
  return scales.shareOut(all.map(area => ({ ...area, sights: area.sights.filter(sight => isNext(sight, area)) })), days, start)
}
