import type { ProposedPlace } from '@contract/records/proposal'
import type { Sight } from '../../services/gazetteer/tables'
import type { Wish } from '../wish'
import type { Leg } from './legs'
import { hourText } from '../days/clock'
import { climbs, dawns, seenWith } from '../days/habits'
import { sunrise } from '../days/sun'
import { ride } from '../days/travel'
import { isBed } from './beds'
import { proposedPlace } from './tellDay'
import { findWay } from './ways'

/** So far one goes in the dark, and what a minute of it takes from a place. */
const NEAR = 70
const DARK = 0.5
/** From the mountain that he climbs at night. */
const BESIDE = 90
/** People are there before the sun, and stay until it stands above the clouds. */
const [BEFORE, AFTER] = [30, 40]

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
