import type { Point } from '@contract/records/point'
import type { Sight } from '../../services/gazetteer/tables'
import type { Stay } from '../days/stay'
import type { Wish } from '../wish'
import type { Area } from './areas'
import type { End, Vehicle } from './crossing'
import type { Told } from './told'
import { setImmediate } from 'node:timers/promises'
import { distance } from '@contract/records/point'
import { sights } from '../../services/gazetteer/tables'
import { at } from '../days/clock'
import { dusks, ends, seenWith } from '../days/habits'
import { KnownDays } from '../days/knownDays'
import { planStay, withinReach } from '../days/stay'
import { stopsOf } from '../days/stops'
import { laterThere } from '../days/sun'
import { boatFor, ride } from '../days/travel'
import { areaOfBase } from './areas'
import { A_DAY, crossing, fromHome, home } from './crossing'
import { anyGateOf, gateFor, gateIn, gateLabels, gateOf, inTown } from './gates'
import { asNamed, astray, stayIn } from './told'

export interface Leg {
  area: Area
  days: number
  /** Where the trip sets out and ends, if that isn't where one sleeps first and last. */
  from?: Area
  to?: Area
  /** Everybody goes there by car, his own or one with a driver. */
  isHired?: boolean
  /** A night on a mountain, to be there when the sun rises. */
  isOnTop?: boolean
}

/** Where one comes from to the stay; nothing for the first one, unless the trip sets out elsewhere. */
export const comesFrom = (legs: readonly Leg[], i: number) => legs[i - 1]?.area ?? legs[i]!.from

export const carOf = ({ isHired }: Leg, { car, cycling }: Wish): Vehicle | undefined => car ? 'own' : cycling === 'tour' ? 'bicycle' : isHired ? 'hired' : undefined

/** What one stops for, and the minutes that each point of fame beyond is worth on a long way. */
const WORTH_A_STOP = 60
const DETOUR = 1.5
/** Of the way straight on. */
const WINDING = 1.25
/** Around the town that one leaves, only great names are worth it: they are seen now or never. */
const TOWN = 20_000
const GREAT = 90
/** Who sleeps one night out there beside such a place has come for it. */
const WORTH_A_NIGHT = 80
/** Where a trip merely begins or ends, nobody looks at the town at all, and near it only at the greatest. */
const NEAR = 60_000
const GREATEST = 95
/** Minutes to what one would go out for, and of a stop on the way. */
const BESIDE = 20
const SHORT = 120

/** What lies beside the road from one town to the next. */
function alongRoad({ lodging: from }: End, { lodging: to }: End): Sight[] {
  const [metres, minutes] = [distance(from, to), ride(from, to)]
  return sights.filter(sight => ((sight === from && sight.minutes <= SHORT) || sight.hot >= (distance(from, sight) < TOWN ? GREAT : WORTH_A_STOP)) && distance(from, sight) + distance(sight, to) < metres * WINDING
    && ride(from, sight) + ride(sight, to) - minutes < 20 + (sight.hot - WORTH_A_STOP) * DETOUR)
}

/** Packing, a train and another bed. */
const MOVE = 45

/** A day that takes more than this from a trip has next to nothing to see. */
const THIN = 55

/** What a place is worth that fills an hour, and no more. */
const ORDINARY = 45
/** What a minute on the way to the next place is worth. */
const ROAD = 0.3
/** What a day takes from the draw of a place that has nothing for it. */
const LOST = 200

/** In days: nobody sets out for what is left of a place by then, and long stays take long to plan. */
const LASTING = 10

/** What people set out on the first day at, having come that morning. */
const ARRIVE = at(10, 30)
/** Who comes from far away leaves home so early, and no earlier. */
const FROM_HOME = at(7)
/** Trains and planes home leave in the evening. */
const LEAVE = at(17, 30)
/** Who has only his evenings stays for the last one. */
const LATE = at(16)
/** Where the sun is so far behind the clocks, people leave later, too. */
const FAR_WEST = 100
const leaveOf = ({ hours }: Wish, { lodging }: End) => (hours.after ?? 0) >= LATE ? undefined : LEAVE + (laterThere(lodging) > FAR_WEST ? laterThere(lodging) : 0)
/** Who changes places sets out after breakfast. */
const SET_OUT = at(9)

/** Who goes home by road wants to be there by then, and has nothing else to do on a day that he drives all through. */
const AT_HOME = at(22)
function setsOut(area: End, wish: Wish): number | undefined {
  const way = wish.from && crossing(area, home(wish.from), fromHome(wish))
  const minutes = way?.stops ? way.minutes : 0
  const leave = leaveOf(wish, area)
  return leave && (minutes > A_DAY ? SET_OUT : Math.min(leave, AT_HOME - minutes))
}

/** Whoever comes some minutes later sees as much. */
const STEP = 90
/** The sun has risen, breakfast is over, and the cable car runs. */
const DOWN = at(10)
const arrival = (from: Area, to: Area) => SET_OUT + crossing(from, to).minutes

/** The bags are dropped first, unless that is far. */
const FAR = 75

/** Who sleeps on an island brings his bags there before he looks around, unless he is there after one o'clock: the minutes from the station. */
const TOO_LONG = 150
function sail({ lodging }: End, gate: Point): number {
  const minutes = ride(gate, lodging)
  return minutes > FAR && minutes < TOO_LONG && boatFor(gate, lodging) ? minutes : 0
}

/** Where no room waits in town, the day begins at the station. */
function gatesOf(area: Area, wish: Wish, before?: End, hasRoom = true): Stay['gates'] {
  const { car, gates, isThere, hours: { departs } } = wish
  if ((car ?? isThere) && !departs)
    return undefined
  const gate = anyGateOf(area)
  // 从成都到九寨沟 one comes by train, and begins at its station.
  const by = wish.from && crossing(home(wish.from), area, fromHome(wish)).by
  const own = by && gateLabels[by] ? gateOf(area, gateLabels[by]) : undefined
  const first = gateIn(area, wish) ?? own ?? gate
  // Who comes from home by coach and boat sees no station.
  const isHarbour = wish.from && crossing(home(wish.from), area).by === '船'
  return { from: first && !before && !isHarbour && (!hasRoom || (ride(first, area.lodging) > FAR && !sail(area, first))) ? first : undefined, to: departs ? gateFor(area, departs, gates) : gates.leaves ?? gate }
}

/** When one comes there on the first day. */
export const arrivalOf = ([first]: readonly Leg[], { from, car, flies, hours }: Wish) => hours.arrives ?? Math.max(ARRIVE + (from ? 0 : sail(first!.area, anyGateOf(first!.area))), from && (!car || car.isRented) ? FROM_HOME + crossing(home(from), first!.area, fromHome({ car, flies })).minutes : 0)

/** Who comes for a day alone is there earlier, and late at home. */
const DAY_TRIP = { arrives: at(9, 30), leaves: at(19), home: at(22) }
function dayTripTo({ area }: Leg, { from, car, hours }: Wish): { arrives?: number, leaves?: number } {
  // He lives there, or has some hours between other things.
  if (from?.code === area.city.code || hours.after !== undefined)
    return {}
  const way = from ? crossing(home(from), area, car && 'own').minutes : 0
  return { arrives: Math.max(DAY_TRIP.arrives, FROM_HOME + way), leaves: Math.max(Math.min(DAY_TRIP.home - way, DAY_TRIP.leaves), LEAVE) }
}

/** The stay as a part of the whole trip: between whom one comes from and the way home, without what was seen before. */
export function stayOf(legs: readonly Leg[], i: number, wish: Wish, seen: readonly Sight[] = []): Stay {
  const { area, days, to, isOnTop } = legs[i]!
  const before = legs.slice(0, i).reduce((sum, leg) => sum + leg.days, 0)
  const isDayTrip = legs.length === 1 && days === 1
  // 出差，周三晚上有空: he is there already, and stays for the night.
  const isEvening = legs.length === 1 && (wish.isThere || (isDayTrip && Math.max(wish.hours.after ?? 0, wish.hours.arrives ?? 0) >= LATE))
  const own = isEvening ? { arrives: undefined, leaves: undefined } : isDayTrip ? dayTripTo(legs[i]!, wish) : { arrives: arrivalOf(legs, wish), leaves: setsOut(area, wish) }
  const { leaves = own.leaves } = wish.hours
  // Who drives from home spends the first day on the road.
  const from: End | undefined = comesFrom(legs, i) ?? (!i && fromHome(wish) === 'own' && wish.from ? home(wish.from) : undefined)
  const way = from && crossing(from, area, carOf(legs[i]!, wish))
  // Who was on top of a mountain for the sunrise goes straight down to his bed.
  const onTheWay = [...from && way?.stops && !legs[i - 1]?.isOnTop && (i || legs[i]!.from) ? alongRoad(from, area) : [], ...to ? alongRoad(area, to) : []]
  const isLater = (sight: Sight) => legs.slice(i + 1).some(({ area }) => area.sights.includes(sight))
  // Nobody drives out today to what he passes tomorrow.
  const next = legs[i + 1]
  const ahead = next && !isOnTop && crossing(area, next.area, carOf(next, wish)).stops ? alongRoad(area, next.area).filter(sight => sight.minutes <= SHORT && ride(area.lodging, sight) > BESIDE) : []
  const isPassed = (sight: Sight) => [legs[i]!.from, to].some(end => end && (distance(end.lodging, sight) < (sight.hot < GREATEST ? NEAR : TOWN)))
  const gates = gatesOf(to ?? area, wish, from, !isOnTop && !(isDayTrip && leaves))
  const arrives = inTown(area, wish, !!gates?.from) ?? own.arrives
  const all = legs.reduce((sum, leg) => sum + leg.days, 0)
  const dayOf = (on: number) => (on < 0 ? all + on : on) - before
  return {
    sights: [...new Set([...area.sights, ...onTheWay.filter(sight => !isLater(sight) && !isPassed(sight))])].filter(sight => !seen.includes(sight) && !ahead.includes(sight)),
    lodging: area.lodging,
    gates: { ...gates, ...way?.stops ? { from: from!.lodging } : {}, ...to && wish.car && !wish.hours.departs ? { to: to.lodging } : {} },
    days,
    nights: before,
    arrives: way ? (legs[i - 1]?.isOnTop ? DOWN : SET_OUT) + (way.stops ? 0 : way.minutes) : arrives,
    leaves: i === legs.length - 1 ? leaves : undefined,
    weekday: wish.season.weekday === undefined ? undefined : (wish.season.weekday + before) % 7,
    last: [...onTheWay.filter(sight => (sight === from?.lodging || sight.hot >= GREAT) && !area.sights.includes(sight)), ...days === 1 && areaOfBase(area.name)?.lodging === area.lodging && area.lodging.hot >= WORTH_A_NIGHT ? [area.lodging] : []],
    onTop: isOnTop ? area.sights[0] : undefined,
    idle: wish.limits.idle.map(dayOf),
    told: new Map([
      ...way?.stops ? area.sights.flatMap(sight => ends.has(sight) ? [[sight, 0] as const] : []) : [],
      // Whoever asks for an old town that is at its best with its lamps lit is there on the first evening.
      ...days > 1 && dusks.has(area.lodging) && wish.aims.some(({ named }) => named.kind === 'sight' ? named.sight === area.lodging : named.kind === 'town' && named.name === area.name) ? [[area.lodging, 0] as const] : [],
      ...wish.longings.flatMap(({ places, on }) => on === undefined ? [] : [...places.keys()].map(sight => [seenWith(sight), dayOf(on)] as const)),
      ...wish.aims.flatMap(({ named, on }) => named.kind === 'sight' && on !== undefined ? [[seenWith(named.sight), dayOf(on)] as const] : []),
    ]),
  }
}

const nameOf = ({ city, name, sights }: Area) => `${city.code} ${name} ${sights.length}`

/** Nothing that a place has outweighs a day that he told otherwise. */
const TOLD = 10_000
/** In days that he told: a city that he merely passes through. */
const UNSEEN = 0.5

interface Shared { legs: Leg[], worth: number, astray: number }

/** More are put into order by the next one that is near. */
const MOST_ORDERS = 4
/** Metres that one goes farther to begin with what he named first. */
const AS_NAMED = 60_000
/** Nobody goes across the country from where he lands, or back to where he leaves. */
const AT_ENDS = 3

/** Weighs stays against each other; remembers, since the same ones come up again and again. */
export class Scales {
  readonly #known = new Map<string, { worth: number, draw: number, isFull: boolean, isSeen: boolean }>()
  readonly #shared = new Map<string, Shared>()
  readonly #places = new Map<string, { gates: Stay['gates'], tried: KnownDays }>()

  constructor(readonly wish: Wish, readonly told: Told = { stays: new Map(), on: new Map() }) {}

  /** Weighs ahead what will be compared, and lets other requests have their turn meanwhile. */
  async prepare(areas: readonly Area[], most: number): Promise<void> {
    for (const area of areas) {
      for (let days = 1; days <= most; days++) {
        await setImmediate()
        this.#weigh(area, days)
      }
    }
  }

  #placeOf(area: Area): { gates: Stay['gates'], tried: KnownDays } {
    const known = this.#places.get(nameOf(area))
    if (known)
      return known
    const gates = gatesOf(area, this.wish)
    const place = { gates, tried: new KnownDays(stopsOf(withinReach({ ...area, gates }, this.wish), this.wish), true) }
    this.#places.set(nameOf(area), place)
    return place
  }

  #weigh(area: Area, days: number, arrives = ARRIVE, before?: Area, isLast = true): { worth: number, draw: number, isFull: boolean, isSeen: boolean } {
    const key = `${nameOf(area)} ${days} ${arrives} ${!before} ${isLast}`
    const known = this.#known.get(key)
    if (known)
      return known
    const { sights, lodging } = area
    const { gates, tried } = this.#placeOf(area)
    const stay = planStay({ sights, lodging, gates: before ? { ...gates, from: undefined } : gates, days, arrives, leaves: isLast ? this.wish.hours.leaves ?? leaveOf(this.wish, area) : undefined }, this.wish, tried)
    const draw = stay.days.flat().reduce((sum, { worth }) => sum + Math.max(0, worth - ORDINARY) * 3 - worth, stay.worth)
      - stay.days.filter((stops, i) => !stops.length && !stay.frames[i]!.isLeaving).length * LOST
    const weight = { worth: stay.worth, draw, isFull: stay.days.slice(before && days > 1 ? 1 : 0, isLast ? Math.max(days - 1, 1) : days).every(stops => stops.length), isSeen: stay.days.some(stops => stops.length) }
    this.#known.set(key, weight)
    return weight
  }

  /** When one comes there, counted in steps. */
  #arrives(area: Area, before?: Area): number {
    const late = Math.max(0, Math.ceil(((before ? arrival(before, area) : this.wish.hours.arrives ?? 0) - ARRIVE) / STEP)) * STEP
    return Math.min(ARRIVE + late, at(22))
  }

  /** How much brings people there: many small things fill a day, but nobody sets out for them. */
  draw(area: Area, days: number, before?: Area, isLast = true): number {
    // Where one comes from and goes on to changes the first and the last day alone.
    const ends = Math.min(days, 3)
    const change = this.#weigh(area, ends, this.#arrives(area, before), before, isLast).draw - this.#weigh(area, ends).draw
    return this.#weigh(area, Math.min(days, LASTING)).draw + change - (before ? crossing(before, area).minutes * ROAD : 0)
  }

  /** Whether each day has something to see, but for those on which one comes from the place before or goes home. */
  fills(area: Area, days: number, before?: Area, isLast = true): boolean {
    return this.#weigh(area, days, this.#arrives(area, before), before, isLast).isFull
  }

  /** How long the place keeps its promise: one more day would be emptier than the trip deserves. */
  enough(area: Area, most: number): number {
    let days = 1
    while (days < most && this.#weigh(area, days + 1).worth > this.#weigh(area, days).worth - THIN)
      days++
    return days
  }

  /** Shares the days from `start` on out among the areas, each of which gets one at least. */
  share(areas: readonly Area[], days: number, { start = 0, move = MOVE, before }: { start?: number, move?: number, before?: Area } = {}): Shared {
    const key = [start, days, move, before && nameOf(before), ...areas.map(nameOf)].join()
    const shared = this.#shared.get(key) ?? this.#share(areas, days, start, move, before)
    this.#shared.set(key, shared)
    return shared
  }

  #share([area, ...others]: readonly Area[], days: number, start: number, move: number, before?: Area): Shared {
    if (!area)
      return { legs: [], worth: 0, astray: 0 }
    const shares = Array.from({ length: others.length ? days - others.length : 1 }, (_, i) => {
      const own = others.length ? i + 1 : days
      const rest = this.share(others, days - own, { start: start + own, move, before: area })
      const isSeen = this.#weigh(area, Math.min(own, 3), this.#arrives(area, before), before, !others.length).isSeen
      const wrong = astray(this.told, area, start, own, this.told.stays.get(area) ?? stayIn(area, this.wish)) + (isSeen ? 0 : UNSEEN)
      return { legs: [{ area, days: own }, ...rest.legs], worth: this.draw(area, own, before, !others.length) - wrong * TOLD + rest.worth - (others.length && move), astray: wrong + rest.astray }
    })
    return shares.reduce((best, next) => next.worth > best.worth ? next : best)
  }

  /** In the shortest order, to where he leaves, in which he is where he told to be and sees them all. */
  shareOut(given: readonly Area[], days: number, since = 0, move?: number): Leg[] {
    const areas = asNamed(given, this.wish)
    const { from, isOrdered, gates, comesTo, leavesFrom } = this.wish
    const [start, leaves] = [comesTo ?? from, gates.leaves ?? leavesFrom]
    const ends = (order: readonly Area[]) => (start ? distance(start, order[0]!.lodging) * (comesTo ? AT_ENDS : 1) : order[0] === areas[0] ? 0 : AS_NAMED) + (leaves ? distance(order.at(-1)!.lodging, leaves) * AT_ENDS : 0)
    const way = (order: readonly Area[]) => order.slice(1).reduce((sum, { lodging }, i) => sum + distance(order[i]!.lodging, lodging), ends(order))
    const bestOf = (orders: readonly Area[][]) => orders.toSorted((a, b) => way(a) - way(b)).reduce<Shared | undefined>((best, order) => {
      const next = best?.astray === 0 ? best : this.share(order, days, { start: since, move })
      return best && best.astray <= next.astray ? best : next
    }, undefined)!
    const orders = isOrdered ? [areas] : areas.length > MOST_ORDERS ? [inOrder(areas, start ?? areas[0]!.lodging)] : ordersOf(areas)
    const best = bestOf(orders)
    // 杭州3天，第二天去千岛湖: he is in the city before that day, and after it.
    const around = best.astray && areas.length > 1 && days > areas.length ? bestOf(orders.map(order => [...order, order[0]!])) : best
    return (around.astray < best.astray ? around : best).legs
  }
}

function ordersOf(areas: readonly Area[]): Area[][] {
  return areas.length < 2 ? [[...areas]] : areas.flatMap((area, i) => ordersOf(areas.toSpliced(i, 1)).map(rest => [area, ...rest]))
}

/** The shortest way through all of them, from the first or from wherever one comes. */
export function inOrder(areas: readonly Area[], start: Point | undefined = areas[0]?.lodging): Area[] {
  const left = new Set(areas)
  const ordered: Area[] = []
  for (let place = start; left.size && place;) {
    const here = place
    const next = [...left].reduce((best, area) => distance(here, area.lodging) < distance(here, best.lodging) ? area : best)
    ordered.push(next)
    left.delete(next)
    place = next.lodging
  }
  return ordered
}
