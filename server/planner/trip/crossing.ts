import type { City } from '@contract/records/city'
import type { Point } from '@contract/records/point'
import type { Route } from '../../services/routes'
import type { Wish } from '../wish'
import { distance } from '@contract/records/point'
import { isOverStrait } from '../../services/divides'
import { shortName } from '../../services/gazetteer/cities'
import { gates } from '../../services/gazetteer/gates'
import { links } from '../../services/gazetteer/tables'
import { slowness } from '../../services/mountains'
import { durationText, reckonRoute } from '../../services/routes'
import { boatFor, cycle, ride } from '../days/travel'
import { remembering, rememberingBoth } from '../maps'

export interface Crossing {
  by: '高铁' | '火车' | '飞机' | '大巴' | '包车' | '开车' | '骑车' | '船'
  minutes: number
  /** Yuan a head, or for one's own car. */
  price: number
  text: string
  /** One can stop wherever there is something to see. */
  stops: boolean
}

/** No rails lead through the gorges, which double the way. */
const GORGES = 1.7
/** Minutes on the road that nobody has in a day, unless he must. */
export const A_DAY = 8 * 60
/** A day in the train is a day lost, and so is one in a slow train or on the road. */
const FLIGHT = 1300_000
const LONGEST = 9 * 60
/** Coaches go to the next town. */
const COACH = 180
/** So much longer, people rather sit in the train. */
const COMFORT = 20
/** Nobody flies less far. */
const SHORT_FLIGHT = 220_000
/** Over a strait. */
const FERRY = 200
/** Farther from its station a town is reached by road. */
const STATION = 60_000

/** An end of the way: a stay, or the city that one comes from. */
export interface End { city: City, lodging: Point, name?: string }

/** His own car, one with a driver, a bicycle, or a plane that he asks for. */
export type Vehicle = 'own' | 'hired' | 'bicycle' | 'plane'

export const home = (city: City): End => ({ city, lodging: city })

/** Fuel and tolls, in yuan; a car with its driver, shared by a few. */
const [PER_KM, DRIVER_KM] = [1.1, 0.9]

const tens = (minutes: number) => durationText(Math.round(minutes / 10) * 10)

const nameOf = ({ name, city }: End) => name ?? shortName(city)
const keyOf = (names: readonly string[]) => names.toSorted().join()
const linked = new Map(links.map(link => [keyOf([link.from, link.to]), link]))
const linkOf = (from: End, to: End) => linked.get(keyOf([nameOf(from), nameOf(to)]))

/** Nobody hires a car where the train is so much faster that it stands in the table. */
const isByTrain = (from: End, to: End) => ['高铁', '火车'].includes(linkOf(from, to)?.by ?? '')

/** Nothing where no road leads, as over the sea. */
function byRoad(from: End, to: End, by: '开车' | '包车', price: number): Crossing | undefined {
  const road = reckonRoute(from.lodging, to.lodging, 'driving')
  const link = linkOf(from, to)
  const minutes = link?.by === '包车' || link?.by === '大巴' ? link.minutes : road?.minutes ?? 0
  return road && { by, minutes, price: Math.round(road.metres / 1000 * price), text: `${by}约${tens(minutes)}`, stops: true }
}

const drive = (from: End, to: End) => byRoad(from, to, '开车', PER_KM)
const hire = (from: End, to: End) => byRoad(from, to, '包车', DRIVER_KM)

/** As far as one rides in a day. */
const LONGEST_RIDE = 420
function pedal({ lodging: from }: End, { lodging: to }: End): Crossing | undefined {
  const minutes = cycle(from, to)
  return minutes > LONGEST_RIDE ? undefined : { by: '骑车', minutes, price: 0, text: `骑车约${tens(minutes)}`, stops: true }
}

/** On the coast, one has arrived at the pier. */
const AT_PIER = 30_000

function sail(from: End, to: End, car?: Vehicle): Crossing | undefined {
  const boat = boatFor(from.lodging, to.lodging)
  if (!boat)
    return undefined
  const { pier, isOut, minutes, price } = boat
  const [ashore, city] = isOut ? [from, to.city] : [to, from.city]
  if (distance(ashore.lodging, pier) < AT_PIER)
    return { by: '船', minutes: minutes + boat.road, price, text: `坐船连到码头约${tens(minutes + boat.road)}`, stops: false }
  const harbour = { city, lodging: pier, name: pier.name }
  const way = isOut ? crossing(from, harbour, car) : crossing(harbour, to, car)
  const sailed = `坐船约${tens(minutes)}`
  return { by: '船', minutes: minutes + way.minutes, price: price + way.price, text: isOut ? `${way.text}到${pier.name}，再${sailed}` : `${sailed}到${pier.name}，再${way.text}`, stops: false }
}

const withoutCar = rememberingBoth((from: End, to: End) => sail(from, to) ?? reckon(from, to))

/** From one stay to the next: in one's own car, in one with a driver where everybody goes by road, or as one gets there best. */
export function crossing(from: End, to: End, car?: Vehicle): Crossing {
  if (car === 'plane' && distance(from.lodging, to.lodging) > SHORT_FLIGHT)
    return fly(distance(from.lodging, to.lodging))
  const ride = car && (sail(from, to, car) ?? (car === 'own' ? drive(from, to) : car === 'bicycle' ? pedal(from, to) : car === 'hired' && !isByTrain(from, to) ? hire(from, to) : undefined))
  return ride ?? withoutCar(from, to)
}

const allStations: readonly Point[] = gates.filter(({ label }) => label === '车站')
const stationOf = remembering((place: Point) => allStations.reduce<Point | undefined>((best, station) => distance(place, station) < (best ? distance(place, best) : STATION) ? station : best, undefined), new WeakMap())

const coachFare = ({ metres }: Route) => Math.max(10, Math.round(metres / 1000 * 0.35))

function reckon(one: End, other: End): Crossing {
  const { lodging: from } = one
  const { lodging: to } = other
  const road = reckonRoute(from, to, 'driving')
  const car = hire(one, other)
  if (!road || !car)
    return fly(distance(from, to))
  const link = linkOf(one, other)
  if (link)
    return link.by === '包车' ? car : told(link.by, link.minutes, link.by === '大巴' ? coachFare(road) : reckonRoute(from, to, 'train')!.price)
  if (isOverStrait(from, to))
    return distance(from, to) < SHORT_FLIGHT ? told('船', road.minutes, FERRY) : fly(distance(from, to))
  // Between towns of the same city one stops where one likes.
  const isFar = slowness(from, to) > 1.1 || road.minutes > COACH || one.city.code === other.city.code
  const byRoad = isFar ? car : told('大巴', road.minutes + 20, coachFare(road))
  const train = road.metres < 40_000 ? undefined : byRail(one, other)
  if (train && train.minutes < byRoad.minutes + COMFORT)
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
  // Towns have their station beside them, and these minutes hold that way.
  const out = [ride(from, start), ride(end, to)].reduce((sum, minutes) => sum + Math.max(0, minutes - 25), 0)
  return told('高铁', way.minutes * slowness(from, to) + 60 + out, way.price)
}

function told(by: Crossing['by'], minutes: number, price: number): Crossing {
  return { by, minutes, price, text: `${by}连进出站约${tens(minutes)}`, stops: false }
}

function fly(metres: number): Crossing {
  const km = metres / 1000
  return told('飞机', 150 + Math.round(km * 0.08), Math.round(300 + km * 0.35))
}

/** Who would drive longer than that from home flies in, and hires a car there. */
const FLY_IN = 9 * 60
const farLands = /^(?:新疆|西藏|海南)|呼伦贝尔/

export const isRented = ({ car, from }: Wish, area: End) => !!car && (car.isRented ?? (from ? crossing(home(from), area, 'own').minutes > FLY_IN && crossing(home(from), area).by !== '包车' : farLands.test(`${area.city.province} ${area.city.name}`)))

/** What takes him from home and back: his car, unless he hires one where he lands, or the plane that he speaks of. */
export const fromHome = ({ car, flies }: Pick<Wish, 'car' | 'flies'>): Vehicle | undefined => car && !car.isRented ? 'own' : flies ? 'plane' : undefined
