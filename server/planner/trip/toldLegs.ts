import type { Wish } from '../wish'
import type { Aim } from '../wish/aims'
import type { Area } from './areas'
import type { Stay } from './ends'
import type { Leg } from './legs'
import { distance } from '@contract/records/point'
import { shortName } from '../../services/gazetteer/cities'
import { areaCalled } from './areas'

function isIn({ name, sights }: Area, { named }: Aim) {
  return named.kind === 'city' ? shortName(named.city) === name : named.kind === 'town' ? named.name === name : named.kind === 'sight' && sights.includes(named.sight)
}

/** A round can have several beds in a city. */
const isAt = ({ name, city }: Area, { named }: Aim) => named.kind === 'city' ? city === named.city : named.kind === 'town' && named.name === name

/** Of a longer trip, the places where he wants to stay for so many days. */
const toldAims = ({ aims, days: all = Infinity }: Wish) => aims.filter(({ days = all }) => days < all)

export const isToldStay = (area: Area, wish: Wish) => toldAims(wish).some(aim => isAt(area, aim))

export const stayIn = (area: Area, wish: Wish) => toldAims(wish).find(aim => isIn(area, aim))?.days

/** 云南10天，大理住4天: the round with as many days there as he wants. */
export function withToldStays(stays: readonly Stay[], wish: Wish): Stay[] {
  return toldAims(wish).reduce<Stay[]>((stays, aim) => {
    const own = stays.filter(({ name, days }) => days && isAt(areaCalled(name), aim))
    const [longest] = own.toSorted((a, b) => b.days - a.days)
    const more = aim.days! - own.reduce((sum, { days }) => sum + days, 0)
    return stays.map(stay => stay === longest ? { ...stay, days: Math.max(stay.days + more, 1) } : stay)
  }, [...stays])
}

/** As far as one goes from a city for a day. */
const DAY_OUT = 90_000

/** How long he stays in each. 桂林3天，想去阳朔 are days that the city shares with its town; 洛阳3天，想去少林寺 is a day out from there. */
function staysIn(areas: readonly Area[], aims: readonly Aim[]): { area: Area, stay: number }[] {
  const stays = areas.map(area => ({ area, stay: aims.find(aim => aim.days && isIn(area, aim))?.days ?? 0 }))
  for (const guest of stays.filter(({ stay }) => !stay)) {
    const sights = aims.flatMap(({ named }) => named.kind === 'sight' && guest.area.sights.includes(named.sight) ? [named.sight] : [])
    const isOuting = ({ area }: typeof guest) => sights.length > 0 && sights.every(sight => distance(sight, area.lodging) < DAY_OUT)
    const host = stays.find(other => other.stay > 1 && (other.area.city === guest.area.city || isOuting(other)))
    if (!host)
      continue
    stays.splice(stays.indexOf(guest), 1)
    if (host.area.city === guest.area.city) {
      guest.stay = Math.floor(host.stay / 2)
      host.stay -= guest.stay
      stays.splice(stays.indexOf(host) + 1, 0, guest)
    }
    else {
      host.area = { ...host.area, sights: [...host.area.sights, ...sights] }
    }
  }
  return stays
}

/** 昆明1天，大理3天, or 第一天杭州，第二天去绍兴: who names the day of each city is there that day, and until the next one's. */
export function toldLegs(areas: readonly Area[], aims: readonly Aim[], days = 0): Leg[] | undefined {
  let end = 0
  const legs = staysIn(areas, aims).map(({ area, stay }, i) => {
    const own = aims.filter(aim => isIn(area, aim))
    const told = own.flatMap(({ on }) => on === undefined ? [] : [on < 0 ? days + on : on])
    // Where one comes to first needs no day of its own, nor does where one stays so long afterwards.
    const start = told.length ? Math.min(...told) : !i || stay ? end : -1
    end = Math.max(start + stay, ...told.map(day => day + 1), i ? 0 : 1)
    return { area, start, stay, isTold: told.length > 0 }
  }).sort((a, b) => a.start - b.start)
  // 四川8天，成都3天乐山1天: the days left are for more of the province.
  const isKnown = legs.some(({ isTold }) => isTold) || (legs.every(({ stay }) => stay) && end >= days)
  if (legs.length < 2 || !isKnown || legs.some(({ start }, i) => start < 0 || start === legs[i - 1]?.start))
    return undefined
  const last = Math.max(days, end, legs.at(-1)!.start + 1)
  return legs.map(({ area, start }, i) => ({ area, days: (legs[i + 1]?.start ?? last) - (i ? start : 0) }))
}
