import type { City } from '@contract/records/city'
import type { Point } from '@contract/records/point'
import { distance } from '@contract/records/point'
import { slowness } from '../../services/mountains'
import { durationText, reckonRoute } from '../../services/routes'

interface Crossing {
  by: '高铁' | '飞机' | '大巴' | '开车'
  minutes: number
  /** Yuan a head, or for the car. */
  price: number
  text: string
}

/** No rails lead through the gorges, which double the way. */
const GORGES = 1.7

/** A day in the train is a day lost. */
const FLIGHT = 1300_000

/** An end of the way: a stay, or the city that one comes from. */
export interface End { city: City, lodging: Point }

export const home = (city: City): End => ({ city, lodging: city })

const known = new WeakMap<End, WeakMap<End, Crossing>>()

/** Fuel and tolls, in yuan. */
const PER_KM = 1.1

/** Nothing where no road leads, as over the sea. */
function drive({ lodging: from }: End, { lodging: to }: End): Crossing | undefined {
  const road = reckonRoute(from, to, 'driving')
  if (!road)
    return undefined
  const { minutes, metres } = road
  return { by: '开车', minutes, price: Math.round(metres / 1000 * PER_KM), text: `开车约${durationText(Math.round(minutes / 10) * 10)}` }
}

/** From one stay to the next. */
export function crossing(from: End, to: End, isDriving = false): Crossing {
  const ride = isDriving ? drive(from, to) : undefined
  if (ride)
    return ride
  const ways = known.get(from) ?? new WeakMap<End, Crossing>()
  const way = ways.get(to) ?? reckon(from, to)
  known.set(from, ways.set(to, way))
  return way
}

function reckon({ lodging: from, city }: End, { lodging: to, city: next }: End): Crossing {
  const road = reckonRoute(from, to, 'driving')
  const train = reckonRoute(from, to, 'train')
  if (!road || !train)
    return fly(distance(from, to))
  // Macao has no railway, and towns within a city have none between them.
  const hasTrain = city.code !== next.code && slowness(from, to) < GORGES && ![city, next].some(({ name }) => name.startsWith('澳门'))
  if (!hasTrain || road.metres < 40_000)
    return told('大巴', road.minutes + 20, Math.max(10, Math.round(road.metres / 1000 * 0.35)))
  if (train.metres > FLIGHT)
    return fly(train.metres)
  return told('高铁', train.minutes + 60, train.price)
}

function told(by: Crossing['by'], minutes: number, price: number): Crossing {
  return { by, minutes, price, text: `${by}连进出站约${durationText(Math.round(minutes / 10) * 10)}` }
}

function fly(metres: number): Crossing {
  const km = metres / 1000
  return told('飞机', 150 + Math.round(km * 0.08), Math.round(300 + km * 0.35))
}
