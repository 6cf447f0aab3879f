import type { City } from '@contract/records/city'
import type { Wish } from '../wish'
import type { Aim } from '../wish/aims'
import type { Area } from './areas'
import type { Stay } from './ends'
import type { Leg } from './legs'
import { distance } from '@contract/records/point'
import { shortName } from '../../services/gazetteer/cities'
import { areaCalled } from './areas'

function isIn({ name, sights }: Area, { named }: Aim) {
  return named.kind === 'city' ? shortName(named.city) === name : named.kind === 'town' ? named.name === name : named.kind === 'sight' && sights.includes(named.sight)
}

/** A round can have several beds in a city. */
const isAt = ({ name, city }: Area, { named }: Aim) => named.kind === 'city' ? city === named.city : named.kind === 'town' && named.name === name

/** Of a longer trip, the places where he wants to stay for so many days. */
const toldAims = ({ aims, days: all = Infinity }: Wish) => aims.filter(({ days = all }) => days < all)

export const isToldStay = (area: Area, wish: Wish) => toldAims(wish).some(aim => isAt(area, aim))

/** 重庆四天，武隆一天 are five in 重庆, and one in 武隆 alone. 第二天去千岛湖 is a day there. */
export function stayIn(area: Area, { aims, days: all = Infinity }: Wish): number | undefined {
  const own = aims.filter(aim => isIn(area, aim))
  const isOpen = own.some(({ named, days = all }) => named.kind !== 'sight' && days >= all)
  const days = own.reduce((sum, { days = 0 }) => days < all ? sum + days : sum, 0) || new Set(own.flatMap(({ on }) => on ?? [])).size
  return isOpen || !days || days >= all ? undefined : days
}

/** 云南10天，大理住4天: the round with as many days there as he wants. */
export function withToldStays(stays: readonly Stay[], wish: Wish): Stay[] {
  return toldAims(wish).reduce<Stay[]>((stays, aim) => {
    const own = stays.filter(({ name, days }) => days && isAt(areaCalled(name), aim))
    const [longest] = own.toSorted((a, b) => b.days - a.days)
    const more = aim.days! - own.reduce((sum, { days }) => sum + days, 0)
    return stays.map(stay => stay === longest ? { ...stay, days: Math.max(stay.days + more, 1) } : stay)
  }, [...stays])
}

/** As far as one goes from a city for a day. */
const DAY_OUT = 90_000

/** Where he told to be. */
export interface Told {
  /** For how many days. */
  stays: ReadonlyMap<Area, number>
  /** On which day, from 0. */
  on: ReadonlyMap<number, Aim>
}

/** By how many days somebody who is there from that day on, for so long, isn't where he told to be. */
export function astray({ stays, on }: Told, area: Area, start: number, days: number, stay = stays.get(area) ?? days): number {
  const elsewhere = [...on].filter(([day, aim]) => day >= start && day < start + days && !isIn(area, aim)).length
  return Math.abs(stay - days) + elsewhere
}

/** The day that was named for each place. */
export function toldOn({ aims, days = 0 }: Wish): Told['on'] {
  return new Map(aims.flatMap(aim => aim.on === undefined || aims.length < 2 || aim.named.kind === 'region' ? [] : [[aim.on < 0 ? days + aim.on : aim.on, aim] as const]))
}

/** On how many days of these stays he is elsewhere than he told. */
const daysAstray = (legs: readonly Leg[], on: Told['on']) => legs.reduce(({ sum, start }, { area, days }) => ({ sum: sum + astray({ stays: new Map(), on }, area, start, days), start: start + days }), { sum: 0, start: 0 }).sum

/** Whether the round leads him as he told: on his days, for as long as he wants, and in the order of his places. */
export function isAsTold(legs: readonly Leg[], wish: Wish): boolean {
  const { isOrdered, aims, comesTo, leavesFrom } = wish
  const turns = aims.map(aim => legs.findIndex(({ area }) => isIn(area, aim))).filter(turn => turn >= 0)
  const [first, last] = [(legs[0]!.from ?? legs[0]!.area).city, (legs.at(-1)!.to ?? legs.at(-1)!.area).city]
  const isThere = (city: City) => legs.some(({ area }) => area.city === city)
  const hasOtherEnds = (comesTo && comesTo !== first && isThere(comesTo)) || (leavesFrom && leavesFrom !== last && isThere(leavesFrom))
  const isTurned = isOrdered && (turns.some((turn, i) => turn < (turns[i - 1] ?? 0)) || (aims.every(({ named }) => named.kind !== 'region') && !isAt(legs.at(-1)!.area, aims.at(-1)!) && !isIn(legs.at(-1)!.area, aims.at(-1)!)))
  const told = toldAims(wish).filter(({ named }) => named.kind !== 'region')
  const isOwn = (area: Area, aim: Aim) => isIn(area, aim) || (isAt(area, aim) && !told.some(other => isIn(area, other)))
  const isLong = (aim: Aim) => legs.reduce((sum, { area, days }) => isOwn(area, aim) ? sum + days : sum, 0) === aim.days
  return !isTurned && !hasOtherEnds && !daysAstray(legs, toldOn(wish)) && told.every(isLong)
}

/** The places in the order in which he named them, and then the others. */
export function asNamed(areas: readonly Area[], { aims }: Wish): Area[] {
  const turns = new Map(areas.map(area => [area, aims.findIndex(aim => isIn(area, aim))]))
  return [...areas.filter(area => turns.get(area)! >= 0).sort((a, b) => turns.get(a)! - turns.get(b)!), ...areas.filter(area => turns.get(area)! < 0)]
}

/** How long he stays in each. 桂林3天，想去阳朔 are days that the city shares with its town; 洛阳3天，想去少林寺 is a day out from there. */
export function staysIn(areas: readonly Area[], wish: Wish): { area: Area, stay: number }[] {
  const { aims, days: all = 0 } = wish
  const stays = areas.map(area => ({ area, stay: stayIn(area, wish) ?? 0 }))
  const hasRoom = stays.reduce((sum, { stay }) => sum + stay, 0) < all
  for (const guest of stays.filter(({ stay }) => !stay && !hasRoom)) {
    const sights = aims.flatMap(({ named }) => named.kind === 'sight' && guest.area.sights.includes(named.sight) ? [named.sight] : [])
    const isOuting = ({ area }: typeof guest) => sights.length > 0 && sights.every(sight => distance(sight, area.lodging) < DAY_OUT)
    const host = stays.find(other => other.stay > 1 && (other.area.city === guest.area.city || isOuting(other)))
    if (!host)
      continue
    stays.splice(stays.indexOf(guest), 1)
    if (host.area.city === guest.area.city) {
      guest.stay = Math.floor(host.stay / 2)
      host.stay -= guest.stay
      stays.splice(stays.indexOf(host) + 1, 0, guest)
    }
    else {
      host.area = { ...host.area, sights: [...host.area.sights, ...sights] }
    }
  }
  return stays
}
