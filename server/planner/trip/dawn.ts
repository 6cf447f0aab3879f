import type { ProposedPlace } from '@contract/records/proposal'
import type { Sight } from '../../services/gazetteer/tables'
import type { Wish } from '../wish'
import type { Leg } from './legs'
import { bases } from '../../services/gazetteer/tables'
import { stationLabels } from '../../services/labels'
import { at, hourText } from '../days/clock'
import { climbs, dawns, findSight, seenWith } from '../days/habits'
import { sunrise } from '../days/sun'
import { ride } from '../days/travel'
import { narrowArea } from './areas'
import { arrivalOf } from './legs'
import { proposedPlace } from './tellDay'
import { findWay } from './ways'

/** Where one sleeps for the morning alone: on top of mountains, and on shores far from the next town. */
const beds = bases.filter(base => base.for).map(base => ({ name: base.name, isHigh: base.for === 'top', lodging: findSight(base.city, base.place) }))
type Bed = typeof beds[number]

const isPlace = ({ label }: Sight) => !stationLabels.includes(label)
const isBed = (sight: Sight) => beds.some(({ lodging }) => lodging === sight)

/** Others sleep on top of a mountain only if they came for it. */
const GREAT = 85
/** From the stay below it. */
const BESIDE = 90
/** The last cable car goes up in the afternoon. */
const LAST_UP = at(14, 30)
/** So far one goes in the dark, and what a minute of it takes from a place. */
const NEAR = 70
const DARK = 0.5
/** Who comes down after the sunrise and has that day alone is glad of a temple below, and of no second mountain. */
const [GENTLE, CLOSE] = [120, 45]
const isGentle = (sight: Sight, from: Sight) => !climbs.has(sight) && sight.minutes <= GENTLE && ride(from, sight) < CLOSE
/** People are there before the sun, and stay until it stands above the clouds. */
const [BEFORE, AFTER] = [30, 40]

/** Two days for one mountain are a night on top of it, unless that is too hard for somebody. */
const isForMountain = ({ aims, days = 0, company, hours, limits, needs, climbsAtNight }: Wish) => !climbsAtNight && aims.length === 1 && days > 1 && !company.elders && !company.small && !needs.length && !hours.after && !limits.oneBed

/** Who wants to see the sun rise, or the clouds below him, or came for the mountain alone, goes up in the afternoon and comes down the next morning. */
export function withNightOnTop(given: readonly Leg[], wish: Wish): Leg[] {
  const asked = wish.aims.flatMap(({ named }) => named.kind === 'sight' ? [seenWith(named.sight)] : [])
  const isMeant = ({ lodging, isHigh }: Bed) => !wish.without.includes(seenWith(lodging)) && (!isHigh || asked.includes(seenWith(lodging)) || seenWith(lodging).hot >= GREAT)
  const isThere = ({ lodging }: Bed, { area }: Leg) => area.city.code === lodging.city_code && ride(area.lodging, lodging) < BESIDE
  const open = wish.sleepsHigh ? beds.filter(isMeant) : isForMountain(wish) ? beds.filter(bed => bed.isHigh && asked.includes(seenWith(bed.lodging))) : []
  const found = open.flatMap(bed => given.flatMap(leg => isThere(bed, leg) && (wish.sleepsHigh || (leg.days > 1 && leg.area.sights.includes(seenWith(bed.lodging)))) ? [{ ...bed, leg }] : []))
  const [best] = found.sort((a, b) => Number(asked.includes(seenWith(b.lodging))) - Number(asked.includes(seenWith(a.lodging))) || seenWith(b.lodging).hot - seenWith(a.lodging).hot)
  if (!best)
    return [...given]
  const { leg, lodging, name } = best
  // The night before the way home is none: 乐山 comes after 峨眉山, and not before it.
  const isLast = leg === given.at(-1) && leg.days === 1
  const legs = isLast && given.length > 1 && !leg.to ? [...given.slice(0, -2), leg, given.at(-2)!] : [...given]
  if (!best.isHigh)
    return legs.map(other => other === leg ? { ...leg, area: { ...leg.area, lodging } } : other)

  const mountain = seenWith(lodging)
  const top: Leg = { area: { ...leg.area, name, lodging, sights: [mountain] }, days: 1, isHired: true, isOnTop: true }
  // Who comes too late for the last cable car goes up on the next day.
  const isLate = leg === legs[0] && arrivalOf(legs, wish) + ride(leg.area.lodging, lodging) > LAST_UP
  if (leg.days === 1)
    return leg === legs.at(-1) || isLate ? [...given] : legs.map(other => other === leg ? { ...top, from: leg.from } : other)
  const before = isLate ? 1 : 0
  if (leg.days < before + 2)
    return [...given]
  const rest = leg.area.sights.filter(sight => seenWith(sight) !== mountain && (wish.sleepsHigh || ride(lodging, sight) < NEAR))
  const below = (sights: Sight[], bed: Sight) => sights.some(isPlace) ? narrowArea(leg.area, sights) : { ...leg.area, lodging: bed, sights }
  const after = leg.days - before - 1
  // Who has nothing to see below goes home straight from the mountain.
  const last = after > 1 ? below(rest, leg.area.lodging) : below(rest.filter(sight => asked.includes(sight) || isGentle(sight, lodging)), leg === legs.at(-1) ? lodging : leg.area.lodging)
  const parts: Leg[] = [
    { ...leg, area: below(rest, leg.area.lodging), days: before, to: undefined },
    { ...top, from: before ? undefined : leg.from },
    { ...leg, area: last, days: after, from: undefined, isHired: true },
  ]
  return legs.flatMap(other => other === leg ? parts.filter(({ days }) => days) : [other])
}

export interface Dawn {
  sight: Sight
  /** The day of the trip on which one gets up for it, from 0. */
  day: number
  bed: Sight
  isOnTop: boolean
}

/** The first morning with a place for it near the bed, rather on top of a mountain. */
export function dawnOf(legs: readonly Leg[], { seesDawn, climbsAtNight, without }: Wish): Dawn | undefined {
  const mornings = legs.flatMap(({ area, days, isOnTop = false }, i) => {
    const first = legs.slice(0, i).reduce((sum, leg) => sum + leg.days, 1)
    const isLast = i === legs.length - 1
    const draw = (sight: Sight) => sight === area.lodging ? Infinity : sight.hot - ride(area.lodging, sight) * DARK
    const near = [...dawns].filter(sight => !without.includes(sight) && (sight === area.lodging || ((climbsAtNight || !isBed(sight)) && ride(area.lodging, sight) < NEAR)))
    const [sight] = near.sort((a, b) => draw(b) - draw(a))
    return sight && days - Number(isLast) > 0 ? [{ sight, day: first, bed: area.lodging, isOnTop }] : []
  })
  return mornings.find(({ isOnTop }) => isOnTop) ?? (seesDawn ? mornings.sort((a, b) => b.sight.hot - a.sight.hot)[0] : undefined)
}

/** Who climbs one of them at night climbs none by day. */
export const mountainsAround = (sight: Sight) => [seenWith(sight), ...[...climbs].filter(other => ride(sight, other) < BESIDE)]

/** What the evening before leads to. */
export function nightClimb(dawn: Dawn | undefined, day: number, { climbsAtNight }: Wish): string[] {
  return climbsAtNight && dawn?.day === day + 1 ? ['晚上十点半左右从山门出发夜爬，四五个小时到山顶：带头灯、水和厚衣服，大件行李留在住处。'] : []
}

export async function tellDawn({ sight, bed }: Dawn, { season, car, climbsAtNight }: Wish): Promise<ProposedPlace> {
  const rises = Math.round(sunrise(sight, season.month) / 5) * 5
  const way = sight === bed || climbsAtNight ? '' : `从住处${(await findWay(bed, sight, car && 'car')).text}`
  return { ...proposedPlace(sight), note: [`${hourText(rises - BEFORE)}-${hourText(rises + AFTER)}`, way, `日出大约${hourText(rises)}，看完${climbsAtNight ? '坐索道下山，回住处补觉' : '再回去吃早饭'}。`, sight.note].filter(Boolean).join('\n') }
}

/** Where he sees it, or why he doesn't. */
export function dawnText(dawn: Dawn | undefined, legs: readonly Leg[], { seesDawn, climbsAtNight }: Wish): string[] {
  if (dawn)
    return [`第${dawn.day + 1}天清早看日出，前一晚${climbsAtNight ? '夜爬上山' : `住${dawn.isOnTop ? '山上' : '附近'}`}`]
  const isThere = legs.some(({ area }) => [...dawns].some(sight => sight.city_code === area.city.code))
  return seesDawn ? [`日出没有排进去：${isThere ? '要在山上或者附近住一晚，这次来不及' : `${legs[0]!.area.name}没有收录看日出的地方`}`] : []
}
