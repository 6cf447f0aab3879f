import type { Point } from '@contract/records/point'
import type { Sight } from '../../services/gazetteer/tables'
import type { Frame } from './frame'
import type { Stop } from './stops'
import type { Walk } from './timetable'
import { distance } from '@contract/records/point'
import { islandOf } from '../../services/islands'
import { at } from './clock'
import { climbs, cool, heights, isStroll, metresOf, stairs } from './habits'
import { laterThere } from './sun'

/**
 * What spoils a day, in points of the worth of its places: ways, waiting, closed doors, the wrong hour,
 * too much and too little. `timetable.ts` walks through the day and asks here.
 */

const hours = (minutes: number) => Math.max(0, minutes) / 60

// Ways

/** Once one sits in the car for a day out, the rest of a long way is cheap. */
export const roadCost = (away: number) => Math.min(away, 45) * 0.95 + Math.max(0, away - 45) * 0.3

/** Nobody goes far on the day that he comes or leaves; who spends it on the road goes out of his way for something great. */
export const farCost = (away: number, detour?: number) => Math.max(0, (detour ?? away) - 45) * (detour === undefined ? 1.5 : 0.8)

/** So near is the same quarter; so long a way leads out of it, and coming back costs as much as this. */
const QUARTER = 1200
const OUT_OF_IT = 13
const COME_BACK = 40

/** For whoever was next door before and has gone elsewhere since. */
export function returnCost(stops: readonly Stop[], i: number, away: number): number {
  if (away < OUT_OF_IT || stops[i]!.best === 'evening')
    return 0
  const { sight } = stops[i]!
  for (let j = 0; j < i - 1; j++) {
    const before = stops[j]!.sight
    // Most are a long way off, and this is asked a million times.
    if (Math.abs(before.latitude - sight.latitude) < 0.011 && distance(before, sight) < QUARTER)
      return COME_BACK
  }
  return 0
}

// Waiting

/** A pause before the lamps are lit is a rest; any other one is waiting. A day with an evening alone is better than none. */
export const waitCost = (minutes: number, rest: number) => Math.min(minutes * 0.1 + Math.max(0, minutes - rest) * 1.8, 300)

// The place at that hour

/** A quarter of an hour can be saved on the way out; more means that one hasn't seen it. */
const SPARE = 15
/** Metres above the sea: nobody climbs there on his second day. */
const THIN_AIR = 4300
/** And nobody walks there for hours, or up all those steps, on his first one. */
const HIGH = 3500
const LONG = 180

/** The greater a place, the more it matters to see it at its hour: three times as much where it is worth 300. */
const weightOf = ({ worth }: Stop) => Math.min(Math.max(worth / 100, 1), 3)

/** Nights that one sleeps on the way before. A cable car has everybody down again soon. */
export function nightsBefore(sight: Sight): number {
  const metres = metresOf.get(sight)
  if (!metres || heights.has(sight))
    return 0
  return metres > THIN_AIR ? 2 : metres > HIGH && (sight.minutes > LONG || stairs.has(sight)) ? 1 : 0
}

/** What opens some days a week alone isn't planned for a day that nobody knows. */
export const isShut = ({ closedOn }: Stop, { weekday }: Frame) => weekday === undefined ? closedOn.length > 3 : closedOn.includes(weekday)

/** What a minute in the sun costs at noon. */
const BURNT = 0.5

/** Closed doors, and places at the wrong time of the day. */
export function hourCost(stop: Stop, begins: number, leaves: number, frame: Frame): number {
  const { closes, best, sunset, sight, day, entry } = stop
  const { isArrival, nights, isHot, day: today } = frame
  const shut = Math.max(0, leaves - closes) * 3 + Math.max(0, leaves - closes - SPARE) * 20
    + (isShut(stop, frame) ? 1000 : 0)
    + (day !== undefined && day !== today ? 1000 : 0)
    + (entry ? Math.max(0, begins - entry) * 20 : 0)
    + (isArrival && climbs.has(sight) ? 30 : 0)
    + (isHot && !cool.has(sight) ? Math.max(0, Math.min(leaves, at(16) + laterThere(sight)) - Math.max(begins, at(11, 30) + laterThere(sight) / 2)) * BURNT : 0)
    + Math.max(0, nightsBefore(sight) - nights) * 300
  switch (best) {
    case 'evening': return shut + hours(begins - Math.max(at(20, 30), sunset + 60)) * 30
    case 'dusk': return shut + Math.min(hours(sunset - 75 - leaves) * 14, 70) * weightOf(stop) + hours(leaves - sunset - 75) * 25
    case 'morning': return shut + Math.min(hours(begins - at(9, 50)) * 18, 45) * (frame.hasNoMorning ? 1 : weightOf(stop)) + hours(leaves - at(18, 30)) * 25
  }
  return shut + (isStroll(sight) ? hours(leaves - at(21)) * 10 : hours(leaves - at(18, 15) - laterThere(sight)) * 25)
}

// The day as a whole

/** Whoever is done so long before the day ends could have seen more. */
const EARLY = 4 * 60
const EARLY_HOME = 90
/** An evening at the lodging, where one could have been out. */
const QUIET = 45
const NIGHT = at(18, 45)
const LAST_BOAT = at(15, 30)
/** What a day is worth on which there is nothing to do; the last one has at least the way home. */
const EMPTY = -600
const HOMEWARD = -480

export const emptyDay = ({ isLeaving, from, to }: Frame, way: (from: Point, to: Point) => number) => (isLeaving ? HOMEWARD : EMPTY) - roadCost(way(from, to))

/** One place more than he bears, where strolls after dinner count for nothing. */
export function crowdCost(stops: readonly Stop[], { most, isLimited, strolls }: Frame): number {
  const over = stops.length - most
  return over > 0 ? Math.max(0, over - Math.min(strolls, stops.filter(({ best }) => best === 'evening').length)) * (isLimited ? 1000 : 200) : 0
}

/** Some minutes can be made up for, but no train waits, and nobody who has to be somewhere. */
const lateness = (minutes: number, { isLeaving, isTimed }: Frame) => Math.max(0, minutes) * 2 + (isLeaving || isTimed ? Math.max(0, minutes - 20) * 20 : 0)

/** Too long, too full, too much on the road, or over too early. */
export function dayCost({ frame, setOut, until, clock, place, home, road, rest, visits }: Walk): number {
  const { end, to, isLeaving, longest, mostRoad, enough } = frame
  const island = islandOf(to)
  return roadCost(home)
    + hours(end - (isLeaving ? EARLY_HOME : EARLY) - clock) * 45
    + (!isLeaving && until + home < NIGHT ? QUIET : 0)
    // Who sleeps on an island takes a boat in the afternoon.
    + (island && island !== islandOf(place) ? Math.min(Math.max(0, until - LAST_BOAT) * 3, 400) : 0)
    + Math.max(0, until + home - setOut - rest - longest) * 2
    + Math.max(0, road + home - mostRoad) * 1.2
    + lateness(clock + home - end, frame)
    + Math.max(0, visits - enough) * 0.6
}
