import type { Sight } from '../../services/gazetteer/tables'
import type { Wish } from '../wish'
import type { Hours } from './clock'
import { distance } from '@contract/records/point'
import { chance } from '../../chance'
import { stationLabels } from '../../services/labels'
import { at, readHours } from './clock'
import { climbs, dusks, evenings, funfairs, isInSeason, kitchens, mornings, outposts, parks, partsOf, seenWith } from './habits'

/** A place as this traveller would visit it. */
export interface Stop extends Hours {
  sight: Sight
  /** How much it adds to the trip, whatever the day. */
  worth: number
  minutes: number
  best?: 'morning' | 'dusk' | 'evening'
  hasMeals: boolean
  /** Named in the wish: no trip without it. */
  isAsked: boolean
  /** He said on which day of the stay he wants to see it, from 0. */
  day?: number
}

/** Whoever asks for a place wants to know what lies around it. */
const NEAR = 8000
const openLate = ['街区', '古镇']
/** Famous all over the country, or at least what the city is known for. */
const GREAT = 90
const KNOWN = 85
const FIRST = 3
/** Yuan a day. */
const SHORT_OF_MONEY = 400
/** What fits into a day that begins with a long drive. */
const FULL_DAY = 360
export const nightfall = at(18, 30)
const lampsLit = at(17, 45)

/** When one can be there; streets and squares have no doors. */
export function doorsOf(sight: Sight): Hours {
  const isLate = evenings.has(sight) || openLate.includes(sight.label)
  return readHours(sight.open) ?? { opens: at(7), closes: isLate ? at(22, 30) : dusks.has(sight) ? at(20) : nightfall }
}

/** The places of the list that are worth a visit, each with what it is worth to this traveller. */
export function stopsOf(sights: readonly Sight[], wish: Wish): Stop[] {
  const asked = wish.aims.flatMap(({ named }) => named.kind === 'sight' ? [seenWith(named.sight)] : [])
  const inside = new Set([...partsOf.values()].flat())
  const isOpen = (sight: Sight, isLonged = asked.includes(sight)) => !wish.without.includes(sight) && isInSeason(sight, wish.season.month, isLonged)
  // What he longs for is planned as if he had named a place of its kind.
  const spared = new Set<Sight>()
  for (const { places, isOnce } of wish.longings) {
    const own = sights.filter(sight => places.has(sight) && isOpen(sight, true) && !isRuledOut(sight, wish))
    if (own.length && !own.some(sight => asked.includes(seenWith(sight))))
      asked.push(seenWith(own.reduce((best, sight) => worthOf(sight, wish) > worthOf(best, wish) ? sight : best)))
    if (isOnce)
      own.forEach(sight => spared.add(sight))
  }
  const lastMinute = wish.hours.before ?? (wish.days === 1 ? wish.hours.leaves : undefined) ?? Infinity
  // 书店和咖啡馆，别的不要: who names no place means the kinds that he likes.
  const isMeant = (sight: Sight) => !wish.limits.isOnly || (!asked.length && (!wish.likes.length || wish.likes.some(({ suits }) => suits(sight) > 0.5)))
  const great = new Set(sights.filter(sight => isOpen(sight) && !stationLabels.includes(sight.label)).sort((a, b) => b.hot - a.hot).filter(({ hot }, i) => hot >= GREAT || (hot >= KNOWN && i < FIRST)))
  return sights.flatMap((sight) => {
    const isAsked = asked.includes(sight)
    if (stationLabels.includes(sight.label) || inside.has(sight) || parks.has(sight) || !isOpen(sight))
      return []
    if (!isAsked && (spared.has(sight) || !isMeant(sight)))
      return []
    if (!isAsked && (outposts.has(sight) || isRuledOut(sight, wish)))
      return []
    const best = evenings.has(sight) ? 'evening' : dusks.has(sight) ? 'dusk' : mornings.has(sight) ? 'morning' : undefined
    const hours = doorsOf(sight)
    if (best === 'evening' && !(isAsked && lastMinute < nightfall))
      hours.opens = Math.max(hours.opens, lampsLit)
    return [{ ...hours, sight, best, isAsked, worth: worthOf(sight, wish, great.has(sight)) + (isAsked ? 400 : asked.some(one => distance(one, sight) < NEAR) ? 15 : 0), minutes: outposts.has(sight) ? Math.min(sight.minutes, FULL_DAY) : sight.minutes, hasMeals: kitchens.has(sight) }]
  })
}

/** What somebody can't bear rules a place out, unless it's what he longs for: 怕晒又想玩水. */
function isRuledOut(sight: Sight, { needs, dislikes, longings, topics }: Wish): boolean {
  const isLonged = (topics.get(sight) ?? 0) > 1 || longings.some(({ places }) => places.has(sight))
  return topics.get(sight) === -Infinity || dislikes.some(({ rulesOut }) => rulesOut?.(sight)) || needs.some(need => need.rulesOut(sight) && !(need.isMild && isLonged))
}

function worthOf(sight: Sight, wish: Wish, isGreat = sight.hot >= GREAT): number {
  const { hot, price, minutes, label } = sight
  const liked = Math.max(0, ...wish.likes.map(interest => interest.suits(sight)))
  const disliked = Math.max(0, ...wish.dislikes.map(interest => interest.suits(sight)))
  const wantsFun = wish.company.children || wish.likes.some(({ name }) => name === '主题乐园')
  const isThrifty = wish.purse.comfort === 'plain' || (wish.purse.budget ?? Infinity) / wish.company.people / (wish.days ?? 1) < SHORT_OF_MONEY
  const quality = hot - 42
    // Nobody wants to have missed the great names.
    + Math.max(0, hot - 88) * 1.5
    + (isGreat && !funfairs.has(sight) ? 35 : 0)
    // One comes for it: no 黄山 without the mountain.
    + (hot >= 98 && !funfairs.has(sight) ? 60 : 0)
    + liked * 22
    + (wish.topics.get(sight) ?? 0) * 22
    - disliked * 100
    - (funfairs.has(sight) && !wantsFun ? 45 : 0)
    - (climbs.has(sight) && (wish.company.elders || wish.company.small) ? 30 : 0)
    - (label === '乐园' && wish.company.elders && !wish.company.children ? 15 : 0)
    - price * (isThrifty ? 0.15 : 0.05)
    // The same wish gives the same trip, another one a trip of its own.
    + (chance(`${wish.text} ${sight.id}`) - 0.5) * 16
  // A long visit fills the time of several short ones.
  return quality * Math.max(0.75, Math.sqrt(minutes / 90))
}
