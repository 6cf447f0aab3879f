import type { Point } from '@contract/records/point'
import type { Sight } from '../../services/gazetteer/tables'
import type { Wish } from '../wish'
import type { Cycling } from '../wish/car'
import { distance } from '@contract/records/point'
import { services } from '../../services'
import { durationText } from '../../services/routes'
import { climbs, dawns, ends, islands, parks } from '../days/habits'
import { boatFor, cycle, ride, STROLL } from '../days/travel'
import { isThrifty } from '../wish/purse'

export interface Way {
  minutes: number
  /** Yuan: for each traveller, or for a car that takes four. */
  price: number
  isCar: boolean
  text: string
}

/** Waiting for a car, or finding a place to leave it. */
const WAIT = 5
const SUBWAY = 20_000

/** Fuel for a kilometre, and a place to leave the car at. */
const FUEL = 0.8
const PARKING = 10

/** What somebody takes wherever he can. */
export type Means = 'car' | 'taxi' | 'bus' | Cycling

export function meansOf(wish: Wish): Means | undefined {
  const { car, cycling, needs } = wish
  return car ? 'car' : cycling ?? (needs.some(({ takesTaxis }) => takesTaxis) ? 'taxi' : isThrifty(wish) ? 'bus' : undefined)
}

/** Town buses wait at every corner, and one waits for them. */
const BUS = { pace: 1.4, wait: 8, price: 2 }

/** As far as people go by bicycle within a town, and from one to the next. */
const rides = { around: 8000, tour: 90_000 }
/** Ten minutes on foot. */
const FEW_STEPS = 700

/** Up there, no car waits for anybody. */
const isOnTop = (sight: Sight) => climbs.has(sight) && dawns.has(sight)

/** Behind the gate of a large park, its own buses take everybody, and people queue for them. */
const QUEUE = 10
const isInPark = (from: Point, to: Point) => [...parks.values()].some(inside => [from, to].every(place => inside.some(sight => sight === place && !islands.has(sight))))

/** How people would go there: on foot if it's near, by subway where there is one, else by car; whoever has his own takes that. */
export async function findWay(start: Point, to: Sight | Point, means?: Means): Promise<Way> {
  const isDriving = means === 'car'
  const from = ends.get(start) ?? start
  const metres = distance(from, to)
  const down = isOnTop(from as Sight) ? '下山后' : ''
  const told = (by: string, minutes: number, price: number, isCar = false): Way =>
    ({ minutes, price, isCar, text: `${isCar ? down : ''}${by}约${durationText(minutes > 30 ? Math.round(minutes / 5) * 5 : Math.round(minutes))}` })

  const boat = boatFor(from, to)
  if (boat) {
    const way = told('坐船连到码头', boat.minutes + boat.road, boat.price)
    return { ...way, text: boat.isOut ? `${way.text}（${boat.pier.name}上船）` : way.text }
  }
  if (metres < (means === 'taxi' ? FEW_STEPS : STROLL))
    return told('步行', (await services.router.route(from, to, 'walking'))?.minutes ?? ride(from, to), 0)
  if ((means === 'around' || means === 'tour') && metres < rides[means])
    return told('骑车', cycle(from, to), 0)
  const subway = metres < SUBWAY && !isDriving && means !== 'taxi' ? await services.router.route(from, to, 'subway') : undefined
  if (subway)
    return told('公交地铁', subway.minutes, subway.price)
  const road = await services.router.route(from, to, 'driving')
  if (means === 'bus' && metres < SUBWAY)
    return told('公交', (road?.minutes ?? ride(from, to)) * BUS.pace + BUS.wait, BUS.price)
  if (isInPark(from, to))
    return told('景区车', (road?.minutes ?? ride(from, to)) + QUEUE, 0)
  const km = (road?.metres ?? metres * 1.3) / 1000
  if (isDriving)
    return told('开车', (road?.minutes ?? ride(from, to)) + WAIT, Math.round(km * FUEL + PARKING), true)
  // Nobody pays a taxi for a whole day out: coaches and shared cars go there.
  return told(km < 40 ? '打车' : '坐车', (road?.minutes ?? ride(from, to)) + WAIT, Math.round(km < 40 ? 10 + km * 2.4 : km * 1.6), true)
}
