import type { Sight } from '../../services/gazetteer/tables'
import type { Wish } from '../wish'
import type { Area } from './areas'
import type { End } from './crossing'
import type { Leg, Scales } from './legs'
import { distance } from '@contract/records/point'
import { bases } from '../../services/gazetteer/tables'
import { at } from '../days/clock'
import { climbs, findSight, seenWith } from '../days/habits'
import { ride } from '../days/travel'
import { areaOfBase, cityAreas, farTowns, isSight, narrowArea } from './areas'
import { A_DAY, crossing, home, isRented } from './crossing'
import { arrivalOf } from './legs'

/** What changes where he sleeps once the route stands, each after those before it. */
const passes: ((legs: readonly Leg[], wish: Wish, scales: Scales) => readonly Leg[])[] = [
  (legs, _, scales) => legs.map(leg => ({ ...leg, area: aroundNamed(leg, scales) })),
  (legs, wish) => legs.map(leg => ({ ...leg, area: bearable(leg.area, wish) })),
  joined,
  inToldBed,
  inOneBed,
  withRests,
  withNightOnTop,
]

export const inBeds = (legs: readonly Leg[], scales: Scales): Leg[] => [...passes.reduce((legs, pass) => pass(legs, scales.wish, scales), legs)]

/** Parts in place of a stay: the trip sets out for the first of them as it did for that, and ends after the last. */
function inParts(legs: readonly Leg[], leg: Leg, parts: readonly (Pick<Leg, 'area' | 'days'> & Partial<Leg>)[]): Leg[] {
  const own = parts.filter(({ days }) => days > 0).map((part, i, all) => ({ ...leg, ...part, from: i ? undefined : leg.from, to: i < all.length - 1 ? undefined : leg.to }))
  return legs.flatMap(other => other === leg ? own : [other])
}

const daysOf = (legs: readonly Leg[]) => legs.reduce((sum, { days }) => sum + days, 0)

/** Minutes to what belongs to a place, and to what lies around it, for the quick and for the others. */
const [BESIDE, AROUND, CALM] = [40, 80, 50]

/** Who names a town or a place in the country stays around it, as long as that fills his days. */
function aroundNamed({ area, days }: Leg, scales: Scales): Area {
  const { aims, pace } = scales.wish
  const isNamed = aims.some(({ named }) => named.kind === 'town' ? area.name === named.name : named.kind === 'sight' && ride(area.lodging, named.sight) < BESIDE)
  if (!isNamed || !areaOfBase(area.name) || aims.some(({ named }) => named.kind === 'city' || named.kind === 'region'))
    return area
  const around = { ...area, sights: area.sights.filter(sight => ride(area.lodging, sight) < (pace === 'slow' ? CALM : AROUND)) }
  return scales.fills(around, days, undefined, false) && (pace === 'slow' || scales.enough(around, days) >= days) ? around : area
}

/** Who gets sick on boats doesn't sleep on an island, nor who fears thin air on a pass, where there is anything else. */
function bearable(area: Area, { needs, aims }: Wish): Area {
  const isBad = (sight: Sight) => needs.some(({ isAtNight, rulesOut }) => isAtNight && rulesOut(sight))
  const others = isBad(area.lodging) && !aims.some(({ named }) => named.kind === 'sight' && named.sight === area.lodging) ? area.sights.filter(sight => !isBad(sight)) : []
  return others.some(isSight) ? { ...narrowArea(area, others), sights: area.sights } : area
}

/** Two stays in the same bed are one. */
function joined(legs: readonly Leg[]): Leg[] {
  return legs.reduce<Leg[]>((stays, leg) => {
    const before = stays.at(-1)
    if (before?.area.lodging !== leg.area.lodging)
      return [...stays, leg]
    const sights = [...new Set([...before.area.sights, ...leg.area.sights])]
    return [...stays.slice(0, -1), { ...leg, from: before.from, days: before.days + leg.days, area: { ...before.area, sights } }]
  }, [])
}

/** Minutes that one goes for a day, and comes back; metres that one walks. */
const [DAY_OUT, ON_FOOT] = [90, 1500]

/** 住鼓浪屿: he sleeps where he says, for one night or for all, and then sees first what lies there. */
function inToldBed(legs: readonly Leg[], { bed }: Wish): readonly Leg[] {
  const leg = bed && legs.find(({ area }) => area.sights.includes(bed.sight) && ride(area.lodging, bed.sight) < DAY_OUT)
  if (!leg || leg.area.lodging === bed.sight || leg.days < 2)
    return legs
  const { sight: lodging, nights = leg.days } = bed
  const isThere = (sight: Sight) => distance(sight, lodging) < ON_FOOT
  return inParts(legs, leg, nights < leg.days - 1
    ? [
        { area: { ...leg.area, name: lodging.name, lodging, sights: leg.area.sights.filter(isThere) }, days: nights },
        { area: { ...leg.area, sights: leg.area.sights.filter(sight => !isThere(sight)) }, days: leg.days - nights },
      ]
    : [{ area: { ...leg.area, lodging }, days: leg.days }])
}

/** 不想换酒店: all is seen from the bed that most of it lies around, where that can be. */
function inOneBed(legs: readonly Leg[], { limits }: Wish): readonly Leg[] {
  const isNear = ({ area }: Leg) => legs.every(other => ride(area.lodging, other.area.lodging) < DAY_OUT)
  const [best] = limits.oneBed && legs.length > 1 ? legs.filter(isNear).sort((a, b) => b.days - a.days) : []
  const sights = [...new Set(legs.flatMap(({ area }) => area.sights))]
  return best ? [{ area: { ...best.area, sights }, days: daysOf(legs), from: legs[0]!.from, to: legs.at(-1)!.to }] : legs
}

/** Mountains make one half longer than the other. */
const UNEVEN = 1.25
/** Metres from the middle of the way to a town to sleep in; the middle of a large prefecture may lie much farther off. */
const [NEAR, FAR] = [90_000, 400_000]

/** Towns on the way, so that no part of it takes longer than he will drive a day. */
function restsBetween(from: End, to: End, most: number): Area[] {
  const all = crossing(from, to, 'own').minutes
  const parts = Math.ceil(all / most)
  const fameOf = ({ sights }: Area) => Math.max(...sights.map(({ hot }) => hot))
  return Array.from({ length: parts - 1 }, (_, i) => (i + 1) / parts).flatMap((part) => {
    const { latitude, longitude } = from.lodging
    const place = { latitude: latitude + (to.lodging.latitude - latitude) * part, longitude: longitude + (to.lodging.longitude - longitude) * part }
    const isBetween = (area: Area) => crossing(from, area, 'own').minutes < all * part * UNEVEN && crossing(area, to, 'own').minutes < all * (1 - part) * UNEVEN
    const near = cityAreas.filter(({ lodging }) => distance(place, lodging) < FAR).flatMap(farTowns).filter(area => distance(place, area.lodging) < NEAR && isBetween(area))
    return near.length ? [near.reduce((best, area) => fameOf(area) > fameOf(best) ? area : best)] : []
  })
}

/** 每天开车别超过5小时: nights on the way there, between the stays and home, as long as each stay keeps a day. Anybody else sleeps on a way home that takes longer than a day, if he didn't share out his days himself. */
function withRests(legs: readonly Leg[], wish: Wish): readonly Leg[] {
  const { car, from, aims, days: all = Infinity } = wish
  const isOwn = from && car && !isRented(wish, legs[0]!.from ?? legs[0]!.area)
  if (!car?.most && (!isOwn || aims.some(({ named, days = all }) => days < all && named.kind !== 'region')))
    return legs
  let spare = daysOf(legs) - legs.length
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
  for (let left = daysOf([...nights.flat(), ...back]); left > 0; left--)
    shorter.reduce((longest, leg) => leg.days > longest.days ? leg : longest).days--
  return [...shorter.flatMap((leg, i) => [...nights[i]!, leg]), ...back]
}

/** Where one sleeps for the morning alone: on top of mountains, and on shores far from the next town. */
const beds = bases.filter(base => base.for).map(base => ({ name: base.name, isHigh: base.for === 'top', lodging: findSight(base.city, base.place) }))
export const isBed = (sight: Sight) => beds.some(({ lodging }) => lodging === sight)

/** Others sleep on top of a mountain only if they came for it. */
const GREAT = 85
/** The last cable car goes up in the afternoon. */
const LAST_UP = at(14, 30)
/** Who comes down after the sunrise and has that day alone is glad of a temple below, and of no second mountain: minutes there, on the way, and to whatever else he sees. */
const [GENTLE, CLOSE, FROM_TOP] = [120, 45, 70]

/** Two days for one mountain are a night on top of it, unless that is too hard for somebody. */
const isForMountain = ({ aims, days = 0, company, hours, limits, needs, climbsAtNight }: Wish) => !climbsAtNight && aims.length === 1 && days > 1 && !company.elders && !company.small && !needs.length && !hours.after && !limits.oneBed

/** Who wants to see the sun rise, or the clouds below him, or came for the mountain alone, goes up in the afternoon and comes down the next morning. */
function withNightOnTop(given: readonly Leg[], wish: Wish): readonly Leg[] {
  const asked = wish.aims.flatMap(({ named }) => named.kind === 'sight' ? [seenWith(named.sight)] : [])
  const isAsked = ({ lodging }: typeof beds[number]) => asked.includes(seenWith(lodging))
  const isOpen = (bed: typeof beds[number]) => wish.sleepsHigh ? !wish.without.includes(seenWith(bed.lodging)) && (!bed.isHigh || isAsked(bed) || seenWith(bed.lodging).hot >= GREAT) : isForMountain(wish) && bed.isHigh && isAsked(bed)
  const isThere = (sight: Sight, { area, days }: Leg) => area.city.code === sight.city_code && ride(area.lodging, sight) < DAY_OUT && (wish.sleepsHigh || (days > 1 && area.sights.includes(seenWith(sight))))
  const found = beds.filter(isOpen).flatMap(bed => given.flatMap(leg => isThere(bed.lodging, leg) ? [{ ...bed, leg }] : []))
  const [best] = found.sort((a, b) => Number(isAsked(b)) - Number(isAsked(a)) || seenWith(b.lodging).hot - seenWith(a.lodging).hot)
  if (!best)
    return given
  const { leg, lodging, name, isHigh } = best
  // The night before the way home is none: 乐山 comes after 峨眉山, and not before it.
  const isLast = leg === given.at(-1)
  const legs = isLast && leg.days === 1 && given.length > 1 && !leg.to ? [...given.slice(0, -2), leg, given.at(-2)!] : given
  if (!isHigh)
    return inParts(legs, leg, [{ area: { ...leg.area, lodging }, days: leg.days }])

  const mountain = seenWith(lodging)
  // Who comes too late for the last cable car goes up on the next day.
  const before = leg === legs[0] && arrivalOf(legs, wish) + ride(leg.area.lodging, lodging) > LAST_UP ? 1 : 0
  const after = leg.days - before - 1
  if (after < (leg.days > 1 || leg === legs.at(-1) ? 1 : 0))
    return given
  const rest = leg.area.sights.filter(sight => seenWith(sight) !== mountain && (wish.sleepsHigh || ride(lodging, sight) < FROM_TOP))
  const below = (sights: Sight[], bed: Sight) => sights.some(isSight) ? narrowArea(leg.area, sights) : { ...leg.area, lodging: bed, sights }
  const isGentle = (sight: Sight) => asked.includes(sight) || (!climbs.has(sight) && sight.minutes <= GENTLE && ride(lodging, sight) < CLOSE)
  return inParts(legs, leg, [
    { area: below(rest, leg.area.lodging), days: before },
    { area: { ...leg.area, name, lodging, sights: [mountain] }, days: 1, isHired: true, isOnTop: true },
    // Who has nothing to see below goes home straight from the mountain.
    { area: after > 1 ? below(rest, leg.area.lodging) : below(rest.filter(isGentle), isLast ? lodging : leg.area.lodging), days: after, isHired: true },
  ])
}
