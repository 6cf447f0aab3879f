import type { Wish } from '../wish'
import { shortName } from '../../services/gazetteer/cities'
import { areaCalled } from './areas'
import { crossing, home, isRented } from './crossing'

/** A stay of no days is where the round begins or ends. */
export interface Stay { name: string, days: number }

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

/** The round with the ends that it can have for this traveller, the best first. */
export function endsFor(stays: readonly Stay[], wish: Wish): Stay[][] {
  const { from, car, gateway } = wish
  const own = gateway ? around(stays, gateway) : from ? withoutHome(stays, shortName(from)) : [...stays]
  const nights = own.filter(sleeps)
  const [first] = own
  if (!from || !first || sleeps(first) || !nights.length || first.name === shortName(from))
    return [own]
  if (car && !gateway && !isRented(wish, areaCalled(nights[0]!.name)))
    return [nights]
  const isFar = crossing(home(from), areaCalled(first.name)).minutes > AFAR
  return isFar ? [[{ ...first, days: 1 }, ...own.slice(1)], own] : [own]
}
