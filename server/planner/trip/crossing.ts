import type { City } from '@contract/records/city'
import type { Point } from '@contract/records/point'
import { distance } from '@contract/records/point'
import { sights, stations } from '../../services/gazetteer/tables'
import { slowness } from '../../services/mountains'
import { durationText, reckonRoute } from '../../services/routes'
import { ride } from '../days/travel'

export interface Crossing {
  by: '高铁' | '火车' | '飞机' | '大巴' | '包车' | '开车'
  minutes: number
  /** Yuan a head, or for one's own car. */
  price: number
  text: string
  /** One can stop wherever there is something to see. */
  stops: boolean
}

/** No rails lead through the gorges, which double the way. */
const GORGES = 1.7
/** A day in the train is a day lost, and so is one in a slow train or on the road. */
const FLIGHT = 1300_000
const LONGEST = 11 * 60
/** Coaches go to the next town. */
const COACH = 180
/** Farther from its station a town is reached by road. */
const STATION = 60_000

/** Lands without fast trains, by boxes around them: south, north, west, east. */
const slowRails: [name: string, south: number, north: number, west: number, east: number][] = [
  ['新疆，乌鲁木齐以东除外', 34.5, 49.5, 73, 87.3],
  ['西藏', 27, 35, 78, 95.5],
  ['柴达木和青海湖', 35, 38.5, 90, 100.8],
  ['阿拉善', 40.3, 43, 99.5, 106],
  ['锡林郭勒', 42.8, 47, 110, 118],
  ['呼伦贝尔和大兴安岭', 46.8, 53.6, 115, 127.5],
]
const isSlow = ({ latitude, longitude }: Point) => slowRails.some(([, south, north, west, east]) => latitude > south && latitude < north && longitude > west && longitude < east)
/** Minutes for a kilometre of them. */
const SLOW_KM = 0.55

/** An end of the way: a stay, or the city that one comes from. */
export interface End { city: City, lodging: Point }

export const home = (city: City): End => ({ city, lodging: city })

const known = new WeakMap<End, WeakMap<End, Crossing>>()

/** Fuel and tolls, in yuan; a car with its driver, shared by a few. */
const [PER_KM, DRIVER_KM] = [1.1, 0.9]

const tens = (minutes: number) => durationText(Math.round(minutes / 10) * 10)

/** Nothing where no road leads, as over the sea. */
function drive({ lodging: from }: End, { lodging: to }: End): Crossing | undefined {
  const road = reckonRoute(from, to, 'driving')
  return road && { by: '开车', minutes: road.minutes, price: Math.round(road.metres / 1000 * PER_KM), text: `开车约${tens(road.minutes)}`, stops: true }
}

function hire({ lodging: from }: End, { lodging: to }: End): Crossing | undefined {
  const road = reckonRoute(from, to, 'driving')
  return road && { by: '包车', minutes: road.minutes, price: Math.round(road.metres / 1000 * DRIVER_KM), text: `包车约${tens(road.minutes)}`, stops: true }
}

/** From one stay to the next: in one's own car, in one with a driver where everybody goes by road, or as one gets there best. */
export function crossing(from: End, to: End, car?: 'own' | 'hired'): Crossing {
  const ride = car === 'own' ? drive(from, to) : car && hire(from, to)
  if (ride)
    return ride
  const ways = known.get(from) ?? new WeakMap<End, Crossing>()
  const way = ways.get(to) ?? reckon(from, to)
  known.set(from, ways.set(to, way))
  return way
}

const allStations: readonly Point[] = [...sights.filter(({ label }) => label === '车站'), ...stations]
const nearest = new WeakMap<Point, { station?: Point }>()

function stationOf(place: Point): Point | undefined {
  const found = nearest.get(place) ?? { station: allStations.reduce<Point | undefined>((best, station) => distance(place, station) < (best ? distance(place, best) : STATION) ? station : best, undefined) }
  nearest.set(place, found)
  return found.station
}

function reckon(one: End, other: End): Crossing {
  const { lodging: from } = one
  const { lodging: to } = other
  const road = reckonRoute(from, to, 'driving')
  const car = hire(one, other)
  if (!road || !car)
    return fly(distance(from, to))
  // Between towns of the same city one stops where one likes.
  const isFar = slowness(from, to) > 1.1 || road.minutes > COACH || one.city.code === other.city.code
  const byRoad = isFar ? car : told('大巴', road.minutes + 20, Math.max(10, Math.round(road.metres / 1000 * 0.35)))
  const train = road.metres < 40_000 ? undefined : byRail(one, other)
  if (train && (train.by === '高铁' || train.minutes < Math.min(byRoad.minutes, LONGEST - 120)))
    return train
  return byRoad.minutes > LONGEST ? fly(road.metres) : byRoad
}

/** Nothing where no train goes, or only for a day. */
function byRail({ lodging: from, city }: End, { lodging: to, city: next }: End): Crossing | undefined {
  const [start, end] = [stationOf(from), stationOf(to)]
  const way = start && end && reckonRoute(start, end, 'train')
  // Macao has no railway, and towns within a city have none between them.
  if (!way || start === end || city.code === next.code || slowness(from, to) > GORGES || way.metres > FLIGHT || [city, next].some(({ name }) => name.startsWith('澳门')))
    return undefined
  const minutes = isSlow(from) || isSlow(to) ? 20 + way.metres / 1000 * SLOW_KM : way.minutes * slowness(from, to)
  // Towns have their station beside them, and these minutes hold that way.
  const out = [ride(from, start), ride(end, to)].reduce((sum, minutes) => sum + Math.max(0, minutes - 25), 0)
  return told(isSlow(from) || isSlow(to) ? '火车' : '高铁', minutes + 60 + out, way.price)
}

function told(by: Crossing['by'], minutes: number, price: number): Crossing {
  return { by, minutes, price, text: `${by}连进出站约${tens(minutes)}`, stops: false }
}

function fly(metres: number): Crossing {
  const km = metres / 1000
  return told('飞机', 150 + Math.round(km * 0.08), Math.round(300 + km * 0.35))
}
