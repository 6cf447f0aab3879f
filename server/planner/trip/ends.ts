import type { City } from '@contract/records/city'
import type { Wish } from '../wish'
import type { Area } from './areas'
import { distance } from '@contract/records/point'
import { shortName } from '../../services/gazetteer/cities'
import { areaCalled } from './areas'
import { crossing, home } from './crossing'
import { inOrder } from './legs'

/** A stay of no days is where the round begins or ends. */
export interface Stay { name: string, days: number }

/** Who would drive longer than this from home flies, and hires a car there. */
const OWN_CAR = 10 * 60
/** Who travels longer than this to where the round begins sets out on it the next morning. */
const AFAR = 180

const sleeps = ({ days }: Stay) => days > 0

/** Nobody looks at his own town. */
function withoutHome(stays: readonly Stay[], home: string): Stay[] {
  return stays.flatMap((stay, i) => stay.name !== home ? [stay] : i && i < stays.length - 1 ? [] : [{ ...stay, days: 0 }])
}

/** 太原进出: the same stays, from there and back to it. */
function around(stays: readonly Stay[], gateway: string): Stay[] {
  const end = { name: gateway, days: 0 }
  const [first = end, ...others] = stays.filter(sleeps)
  const nights = others.filter(({ name }) => name !== gateway)
  return [...first.name === gateway ? [first] : [end, first], ...nights, ...nights.length || first.name !== gateway ? [end] : []]
}

/** Nearer than this one comes by train or by car, and takes the towns as they lie on the way. */
const BY_LAND = 700_000
/** Of the way in the usual order. */
const SHORTER = 0.93

/** 山东 is 济南 first from the north, and 曲阜 from the south. */
function asTheyLie(stays: readonly Stay[], home: City): readonly Stay[] {
  const areas = stays.map(({ name }) => areaCalled(name))
  if (new Set(areas).size < Math.max(stays.length, 3) || !stays.every(sleeps) || areas.some(({ lodging }) => distance(home, lodging) > BY_LAND))
    return stays
  const length = (order: readonly Area[]) => [...order.map(({ lodging }) => lodging), home].reduce((way, place, i, all) => way + distance(i ? all[i - 1]! : home, place), 0)
  const near = inOrder(areas, home)
  return length(near) < length(areas) * SHORTER ? near.map(area => stays[areas.indexOf(area)]!) : stays
}

/** The round with the ends that it can have for this traveller, the best first. */
export function endsFor(stays: readonly Stay[], { from, car, gateway }: Wish): Stay[][] {
  const own = gateway ? around(stays, gateway) : from ? withoutHome(asTheyLie(stays, from), shortName(from)) : [...stays]
  const nights = own.filter(sleeps)
  const [first] = own
  if (!from || !first || sleeps(first) || !nights.length || first.name === shortName(from))
    return [own]
  if (car && !gateway && crossing(home(from), areaCalled(nights[0]!.name), 'own').minutes < OWN_CAR)
    return [nights]
  const isFar = crossing(home(from), areaCalled(first.name)).minutes > AFAR
  return isFar ? [[{ ...first, days: 1 }, ...own.slice(1)], own] : [own]
}
