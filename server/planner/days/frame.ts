import type { Point } from '@contract/records/point'
import type { Stop } from './stops'
import { isShut, nightsBefore } from './troubles'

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
  /** Minutes from door to door, without the longest rest, that nobody minds. */
  longest: number
  /** Minutes in the car that one bears. */
  mostRoad: number
  /** The sun burns at noon. */
  isHot: boolean
  /** As long as one likes to lie down before the evening. */
  rest: number
  /** Then he lies down at the lodging. */
  nap?: readonly [from: number, to: number]
  /** So many strolls after dinner count for nothing. */
  strolls: number
  /** He said himself that he won't see more. */
  isLimited: boolean
  /** Nobody is on his way before. */
  earliest: number
  /** In the far west people get up and eat so much later. */
  late: number
  /** One comes from elsewhere and can't begin earlier. */
  isArrival: boolean
  /** Nor is there a whole morning later: what is for the morning is seen when he is there. */
  hasNoMorning: boolean
  /** The way home begins here: no day for a place from which a late bus spoils everything. */
  isLeaving: boolean
  /** He said himself when it is over. */
  isTimed: boolean
  /** Slept on the way before: the air of the heights takes some. */
  nights: number
  /** 0 for Sunday; empty while nobody knows. */
  weekday?: number
}

/** Whether the two days differ in nothing that matters to the places. */
export function isAlike(one: Frame, other: Frame, stops: readonly Stop[]): boolean {
  const keys = Object.keys(one) as (keyof Frame)[]
  return keys.every(key => one[key] === other[key]
    || (key === 'day' && stops.every(({ day }) => day !== one.day && day !== other.day))
    || (key === 'weekday' && stops.every(stop => isShut(stop, one) === isShut(stop, other)))
    || (key === 'nights' && !stops.some(({ sight }) => nightsBefore(sight))))
}
