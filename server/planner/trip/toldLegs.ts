import type { Aim } from '../wish/aims'
import type { Area } from './areas'
import type { Leg } from './legs'
import { shortName } from '../../services/gazetteer/cities'

function isIn({ name, sights }: Area, { named }: Aim) {
  return named.kind === 'city' ? shortName(named.city) === name : named.kind === 'town' ? named.name === name : named.kind === 'sight' && sights.includes(named.sight)
}

/** 昆明1天，大理3天, or 第一天杭州，第二天去绍兴: who names the day of each city is there that day, and until the next one's. */
export function toldLegs(areas: readonly Area[], aims: readonly Aim[], days = 0): Leg[] | undefined {
  let end = 0
  const legs = areas.map((area, i) => {
    const own = aims.filter(aim => isIn(area, aim))
    const told = own.flatMap(({ on }) => on === undefined ? [] : [on < 0 ? days + on : on])
    const stay = own.find(({ days }) => days)?.days ?? 0
    // Where one comes to first needs no day of its own, nor does where one stays so long afterwards.
    const start = told.length ? Math.min(...told) : !i || stay ? end : -1
    end = Math.max(start + stay, ...told.map(day => day + 1), i ? 0 : 1)
    return { area, start, stay, isTold: told.length > 0 }
  }).sort((a, b) => a.start - b.start)
  const isKnown = legs.some(({ isTold }) => isTold) || legs.every(({ stay }) => stay)
  if (legs.length < 2 || !isKnown || legs.some(({ start }, i) => start < 0 || start === legs[i - 1]?.start))
    return undefined
  const last = Math.max(days, end, legs.at(-1)!.start + 1)
  return legs.map(({ area, start }, i) => ({ area, days: (legs[i + 1]?.start ?? last) - (i ? start : 0) }))
}
