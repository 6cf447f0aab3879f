import type { Sight } from '../../services/gazetteer/tables'
import type { Stop } from '../days/stops'
import type { Wish } from '../wish'
import type { Aim } from '../wish/aims'
import type { Area } from './areas'
import type { Leg } from './legs'
import { openCities, shortName } from '../../services/gazetteer/cities'
import { longings } from '../names'
import { citiesOf } from '../wish/aims'
import { plainName } from './texts'

/** What the day is about: the best of it, in the order in which it comes. */
export function titleOf(stops: readonly Stop[]): string {
  const best = stops.map(({ sight }) => sight).sort((a, b) => b.hot - a.hot).slice(0, 2)
  return stops.filter(({ sight }) => best.includes(sight)).map(({ sight }) => plainName(sight)).join(' · ')
}

/** Longer names than this say less than that of the whole. */
const MOST_NAMES = 3
/** What he asked for himself may be longer. */
const MOST_ASKED = 4

/** People go to these, whatever they want to see there; elsewhere they go to the sight: 泰山 and not 泰安. */
const great = new Set(openCities.slice(0, 33).map(({ code }) => code))

const isLonging = (word: string) => longings.some(([name]) => name === word)

/** What people call the place that they go to for what they asked for. */
function calledBy({ name, city, sights }: Area, aims: readonly Aim[], names: readonly string[]): string[] {
  const isCityAsked = aims.some(({ named }) => named.kind === 'city' && named.city.code === city.code)
  const own = aims.flatMap(({ named, word = '' }) => named.kind === 'sight' && sights.includes(named.sight) ? [word] : [])
  const isWhole = name === shortName(city) && (isCityAsked || great.has(city.code))
  if ((own.length === 1 && own[0]!.startsWith(name)) || (own.length && own.length <= 2 && !isWhole))
    return own
  // 黄山 for its towns, of which none is called so.
  return [isCityAsked && !names.includes(shortName(city)) ? shortName(city) : name]
}

/** All that he asked for, if need be without the province around it: 湖南长沙张家界凤凰. */
function wordsOf(aims: readonly Aim[]): string[] {
  const isAround = ({ named }: Aim) => named.kind === 'region' && aims.some(other => other.named !== named && citiesOf(other.named).every(city => named.cities.includes(city)))
  const told = aims.length > MOST_NAMES ? aims.filter(aim => !isAround(aim)) : aims
  return told.flatMap(({ word }) => word ?? []).slice(0, MOST_ASKED)
}

/** Such as 厦门3日 · 鼓浪屿; a trip through several places is called by the one that he asked for, or by all of them. */
export function nameOf(legs: readonly Leg[], wish: Wish, seen: readonly Sight[]): string {
  const aims = wish.aims.filter(({ named, word = '' }) => !isLonging(word) && (word || named.kind !== 'sight'))
  const days = legs.reduce((sum, leg) => sum + leg.days, 0)
  const asked = wordsOf(aims)
  const named = legs.map(({ area, days }) => ({ city: area.city, isNight: days < 2 && area.name === shortName(area.city), words: calledBy(area, aims, legs.map(({ area }) => area.name)) }))
  const isNamed = ({ words }: typeof named[number]) => words.some(word => asked.includes(word))
  // 泰山曲阜, and not 泰山泰安曲阜, where one only sleeps.
  const called = [...new Set(named.filter(leg => isNamed(leg) || !leg.isNight || !named.some(other => other.city === leg.city && isNamed(other))).flatMap(({ words }) => words))]
  const [aim] = aims
  // Of a region, its cities say more, and small towns less.
  const isOne = aims.length === 1 && legs.length > 1 && (aim!.named.kind === 'region'
    ? legs.some(({ area }) => area.name !== shortName(area.city))
    : aim!.named.kind !== 'sight' || legs.every(({ area }) => area.city.code === legs[0]!.area.city.code))
  const isAsked = asked.length > 0 && (called.length > MOST_NAMES || isOne)
  const name = `${(isAsked ? asked : called.slice(0, MOST_NAMES)).join('')}${days}日`
  const own = seen.filter(sight => aims.some(({ named }) => named.kind === 'sight' && named.sight === sight))
  const [best] = (own.length ? own : seen).toSorted((a, b) => b.hot - a.hot)
  const isTold = !best || legs.length > 1 || (own.length > 0 && called.some(word => asked.includes(word) && best.name.includes(word))) || name.includes(plainName(best))
  return isTold ? name : `${name} · ${plainName(best)}`
}
