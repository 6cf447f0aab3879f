import type { Point } from '@contract/records/point'
import type { Sight } from '../../services/gazetteer/tables'
import type { Stop } from './stops'
import { at } from './clock'
import { climbs } from './habits'
import { ride } from './travel'

/** The frame of a day: when it begins and ends, where one sleeps, and how much is enough. */
export interface Frame {
  /** Of the stay, from 0. */
  day: number
  start: number
  end: number
  from: Point
  to: Point
  /** Minutes of visits that leave nobody tired, and as many places. */
  enough: number
  most: number
  /** He said himself that he won't see more. */
  isLimited: boolean
  /** Nobody is on his way before. */
  earliest: number
  /** One comes from elsewhere and can't begin earlier. */
  isArrival: boolean
  /** The way home begins here: no day for a place from which a late bus spoils everything. */
  isLeaving: boolean
  /** 0 for Sunday; empty while nobody knows. */
  weekday?: number
}

export type Entry
  = | { kind: 'visit', stop: Stop, begins: number, ends: number }
    /** Eaten at the place before where `isThere`. */
    | { kind: 'meal', meal: 'lunch' | 'dinner', begins: number, isThere?: boolean }

interface Timetable {
  entries: Entry[]
  /** What the day is worth, its troubles taken off. */
  worth: number
}

const LUNCH = 60
const DINNER = 70
/** A longer visit is a day out, with rests of its own. */
const OUTING = 270
const WHOLE_DAY = 420
/** Less of it isn't worth the ticket. */
const SHORTEST = 0.7
/** While one is there anyway, eating takes less. */
const AT_PLACE = 35

type Way = (from: Point, to: Point) => number

/** Two sights far outside the city that lie side by side are seen in one day, each a bit faster. */
const HURRY = 0.72
const DAY_OUT = 50
const SIDE_BY_SIDE = 45

function isOuting([first, second, ...others]: readonly Stop[], from: Point): boolean {
  return first !== undefined && second !== undefined && !others.length
    && ride(from, first.sight) > DAY_OUT && ride(from, second.sight) > DAY_OUT && ride(first.sight, second.sight) < SIDE_BY_SIDE
}

/** Whoever is done so long before the day ends could have seen more. */
const EARLY = 4 * 60
/** What a day is worth on which there is nothing to do. */
const EMPTY = -120

/** Mountains, islands and faraway places want an early start. */
function startOf([first]: readonly Stop[], { start, earliest, from, isArrival }: Frame, way: Way): number {
  if (!first || isArrival)
    return start
  const away = way(from, first.sight)
  return first.best === 'morning' || away > 60 ? Math.min(start, Math.max(earliest, Math.max(first.opens, at(8, 15)) - away)) : start
}

/** To and fro in town tires; once one sits in the car for a day out, the rest of a long way is cheap. */
function roadCost(away: number, isOut: boolean): number {
  return Math.min(away, 45) * (isOut ? 0.3 : 0.6) + Math.max(0, away - 45) * 0.15
}

const isStroll = ({ label }: Sight) => label === '街区' || label === '古镇'

/** Walks through the day in the order given, with its meals at noon and in the evening. */
export function timetable(stops: readonly Stop[], frame: Frame, way: Way = ride): Timetable {
  const entries: Entry[] = []
  let clock = startOf(stops, frame, way)
  let place = frame.from
  let worth = stops.length ? -(frame.start - clock) * 0.1 : EMPTY
  let visits = 0
  let hadLunch = clock >= at(13)
  let hadDinner = frame.end < at(18)

  const eat = (meal: 'lunch' | 'dinner', minutes: number, begins = clock, isThere = false) => {
    entries.push({ kind: 'meal', meal, begins, isThere })
    clock += minutes
    if (meal === 'lunch')
      hadLunch = true
    else
      hadDinner = true
  }

  const isPair = isOuting(stops, frame.from)
  const pace = isPair ? HURRY : 1
  worth += isPair ? 40 : 0
  for (const stop of stops) {
    const away = way(place, stop.sight)
    const earliest = Math.max(clock + away, stop.opens)
    // Whoever comes late to what fills a day stays until the evening.
    const left = Math.min(frame.end - way(stop.sight, frame.to), stop.closes) - 2 * AT_PLACE - earliest
    const minutes = stop.minutes >= WHOLE_DAY ? Math.min(stop.minutes, Math.max(left, stop.minutes * SHORTEST)) : stop.minutes * pace
    const ends = earliest + minutes
    if (!hadLunch && clock >= at(11, 10) && ends > at(13, 20) && !stop.hasMeals)
      eat('lunch', LUNCH)
    if (!hadDinner && clock >= at(16, 50) && (ends > at(19, 10) || stop.best === 'evening') && !stop.hasMeals)
      eat('dinner', DINNER)

    const arrives = clock + away
    const begins = Math.max(arrives, stop.opens)
    clock = begins + minutes
    const lunchesHere = !hadLunch && begins < at(13, 30) && clock > (stop.hasMeals ? at(11, 45) : at(13, 20))
    const dinesHere = !hadDinner && begins < at(19, 45) && clock > (stop.hasMeals ? at(18) : at(19, 30))
    entries.push({ kind: 'visit', stop, begins, ends: clock + (lunchesHere || dinesHere ? AT_PLACE : 0) })
    if (lunchesHere)
      eat('lunch', AT_PLACE, Math.max(begins + 20, at(12)), true)
    if (dinesHere)
      eat('dinner', AT_PLACE, Math.max(begins + 20, at(18)), true)

    // A day out begins at the door, not after a morning in town.
    worth -= away > 60 && place !== frame.from && way(frame.from, place) < 40 ? 18 : 0
    worth -= frame.isArrival || frame.isLeaving ? Math.max(0, away - 45) * 0.8 : 0
    worth += stop.worth + (stop.hasMeals && (lunchesHere || dinesHere) ? 10 : 0) - troubleOf(stop, begins, clock, frame) - roadCost(away, place === frame.from || way(frame.from, place) > 60) - (begins - arrives) * 0.5
    visits += Math.min(minutes, OUTING) * (isStroll(stop.sight) ? 0.5 : 1)
    place = stop.sight
  }
  if (!hadLunch && clock > at(11))
    eat('lunch', LUNCH)
  if (!hadDinner && stops.length)
    eat('dinner', DINNER)

  if (stops.length)
    worth -= Math.max(0, frame.end - EARLY - clock) / 60 * 9
  const home = way(place, frame.to)
  worth -= roadCost(home, true) + lateness(clock + home - frame.end, frame) + Math.max(0, visits - frame.enough) * 0.6 + Math.max(0, stops.length - frame.most) * (frame.isLimited ? 1000 : 100)
  return { entries, worth }
}

/** Some minutes can be made up for, but a train doesn't wait for an hour. */
function lateness(minutes: number, { isLeaving }: Frame): number {
  return Math.max(0, minutes) * 2 + (isLeaving ? Math.max(0, minutes - 60) * 20 : 0)
}

/** Closed doors, and places at the wrong time of the day. */
function troubleOf({ closes, closedOn, best, sight, day }: Stop, begins: number, leaves: number, { weekday, isArrival, day: today }: Frame): number {
  const hoursBefore = (time: number) => Math.max(0, time - begins) / 60
  const hoursAfter = (time: number) => Math.max(0, begins - time) / 60
  const hoursLate = (time: number) => Math.max(0, leaves - time) / 60
  const shut = Math.max(0, leaves - closes) * 3
    + (weekday !== undefined && weekday === closedOn ? 1000 : 0)
    + (day !== undefined && day !== today ? 1000 : 0)
    + (isArrival && climbs.has(sight) ? 30 : 0)
  switch (best) {
    case 'evening': return shut + hoursAfter(at(20, 30)) * 30
    case 'dusk': return shut + Math.min(hoursBefore(at(16)) * 7, 28) + hoursLate(at(20)) * 25
    case 'morning': return shut + Math.min(hoursAfter(at(9, 50)) * 18, 45) + hoursLate(at(18, 30)) * 25
  }
  return shut + (isStroll(sight) ? hoursLate(at(21)) * 10 : hoursLate(at(18, 15)) * 25)
}
