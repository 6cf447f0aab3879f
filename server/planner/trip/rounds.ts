import type { Wish } from '../wish'
import type { Area } from './areas'
import type { Stay } from './ends'
import type { Leg, Scales } from './legs'
import { distance } from '@contract/records/point'
import { rounds } from '../../services/gazetteer/tables'
import { ends, isWithin } from '../days/habits'
import { names as places } from '../names/dictionary'
import { areaCalled, baseFor } from './areas'
import { leadsTo, lengthOf, nameOf, withDetours } from './detours'
import { endsFor } from './ends'
import { isTooHigh } from './heights'
import { isToldStay, withToldStays } from './told'

interface Round {
  /** Each is a way to name the round, by one word or several, those of most words first. */
  names: string[][]
  months?: [number, number]
  isHired: boolean
  stays: readonly Stay[]
}

const all = rounds.map(({ names, months, by, stays }): Round => ({
  names: names.split(' ').map(name => name.split('+')).sort((a, b) => b.length - a.length),
  months: months ? months.split('-').map(Number) as [number, number] : undefined,
  isHired: by === 'car',
  stays: stays.split(' ').map(stay => ({ name: stay.slice(0, -1), days: Number(stay.at(-1)) })),
}))
const roundWords = new Set(all.flatMap(({ names }) => names.flat()))
/** 环岛 and 古建 name no place, but tell which round is meant. */
const sayings = [...roundWords].filter(word => !places.has(word))

/** When people go round there, where that isn't now: 北疆 in April has snow on its passes. */
export function seasonOf(name: string, month: number): Round['months'] {
  const seasons = all.flatMap(({ names, months }) => months && names.flat().includes(name) ? [months] : [])
  return seasons.some(months => isWithin(months, month)) ? undefined : seasons.find(([from, to]) => from < to)
}

function legsOf({ stays, isHired }: Round): Leg[] {
  const nights = stays.filter(({ days }) => days).map(({ name, days }) => ({ area: areaCalled(name), days }))
  const all = stays.map(({ name }) => areaCalled(name))
  /** Each place is seen from the base that it lies next to, and what lies next to where one merely sets out isn't. */
  const isNext = ({ name, lodging }: Area, place: Area['lodging']) => all.every(area => area.name === name || distance(area.lodging, place) >= distance(lodging, place))
  const endAt = (i: number) => stays.at(i)!.days ? undefined : areaCalled(stays.at(i)!.name)
  return nights.map(({ area, days }, i) => ({
    area: { ...area, sights: area.sights.filter(sight => isNext(area, ends.get(sight) ?? sight)) },
    days,
    isHired,
    from: i ? undefined : endAt(0),
    to: i < nights.length - 1 ? undefined : endAt(-1),
  }))
}

/** 新疆七天，不去喀纳斯: the others on the way. */
function wantedOf(stays: readonly Stay[], { without, withoutCities }: Wish) {
  const isWanted = ({ lodging, city }: Area) => !without.includes(lodging) && withoutCities.every(({ code }) => code !== city.code)
  const wanted = without.length || withoutCities.length ? stays.filter(({ name, days }) => !days || isWanted(areaCalled(name))) : stays
  // 川渝五天，重庆去过了: one town is no round.
  return wanted.length < stays.length && wanted.length < 2 ? [] : wanted
}

interface Option { legs: Leg[], called: readonly string[], rank: number }

/** The rounds that the wish names, the longest first. */
function optionsFor(wish: Wish, names: readonly string[], days: number): Option[] {
  const { season, withoutCities } = wish
  // 甘南和花湖 is the round through 若尔盖.
  const towns = wish.aims.flatMap(({ named }) => named.kind === 'sight' ? baseFor(named.sight)?.name ?? [] : [])
  const words = [...names, ...towns, ...[...sayings].filter(word => new RegExp(`(?<![不别没])${word}`).test(wish.text))]
  const options = all.filter(({ months }) => !months || isWithin(months, season.month)).flatMap((round) => {
    const called = round.names.find(name => name.every(word => words.includes(word)))
    const wanted = called ? endsFor(wantedOf(round.stays, wish), wish).map(stays => withToldStays(stays, wish)) : []
    return wanted.flatMap((stays) => {
      const length = lengthOf(stays)
      // What is made for the season comes first.
      return length && length <= days ? [{ round: { ...round, stays }, called: called!, rank: called!.length * 1000 + (round.months ? 100 : 0) + length }] : []
    })
  })
  return options.sort((a, b) => b.rank - a.rank).map(({ round, ...option }) => ({ ...option, legs: legsOf(round) })).filter(({ legs }) => legs.every(({ area }) => withoutCities.every(({ code }) => code !== area.city.code) && !isTooHigh(area.lodging, wish)))
}

/** Nobody has a free day in one town for the sake of a full one in another. */
const EMPTY = 10_000

/** Of a province, a short round to one place in it is no trip of so many days. */
const MOSTLY = 0.7

/** The round that everybody makes there: as long as the wish, or the longest below that. */
export function roundFor(wish: Wish, days: number): Leg[] | undefined {
  const { aims, limits, isEither } = wish
  if (limits.isOnly || isEither)
    return undefined
  const names = aims.map(({ named, word = '' }) => roundWords.has(word) ? word : nameOf(named))
  const regions = aims.flatMap(({ named }, i) => named.kind === 'region' ? [names[i]!] : [])
  const options = optionsFor(wish, names, days)
  const round = options.find(({ legs, called }) => aims.every(({ named }, i) => called.includes(names[i]!) || leadsTo(legs, named)))
  if (!round && regions.length === 2 && aims.length === 2)
    return bothRounds(wish, days)
  if (!regions.length || regions.length === aims.length || lengthOf(round?.legs ?? []) > days * MOSTLY)
    return round?.legs
  return withDetours(options.filter(({ called }) => called.every(name => regions.includes(name))).map(({ legs }) => legs), wish, days) ?? round?.legs
}

/** 山西河南8天: half of the days for each, and from one straight on to the other. */
function bothRounds(wish: Wish, days: number): Leg[] | undefined {
  const half = Math.floor(days / 2)
  const [one, other] = wish.aims.map((aim, i) => roundFor({ ...wish, aims: [aim] }, i ? days - half : half))
  if (!one || !other)
    return undefined
  const way = (from: readonly Leg[], to: readonly Leg[]) => distance(from.at(-1)!.area.lodging, to[0]!.area.lodging)
  const [first, then] = way(one, other) <= way(other, one) ? [one, other] : [other, one]
  return [...first.with(-1, { ...first.at(-1)!, to: undefined }), { ...then[0]!, from: undefined, isHired: false }, ...then.slice(1)]
}

/** Days that the round leaves over go where they bring most, rather where there is something to see, and not where he told how long he stays. */
export function stretched(legs: readonly Leg[], days: number, scales: Scales): Leg[] {
  const longer = [...legs]
  const isOpen = ({ area }: Leg) => !isToldStay(area, scales.wish)
  const hasOpen = longer.some(isOpen)
  for (let left = days - legs.reduce((sum, { days }) => sum + days, 0); left > 0; left--) {
    const gains = longer.map(({ area }, i) => {
      // Who comes back to a town has seen a part of it.
      const days = longer.reduce((sum, leg) => leg.area.name === area.name ? sum + leg.days : sum, 0)
      // The day of the way home may be empty, and no other one.
      const place = [longer[i - 1]?.area, i === longer.length - 1] as const
      const isEmpty = scales.enough(area, days + 1) <= days || !scales.fills(area, days + 1, ...place)
      return scales.draw(area, days + 1, ...place) - scales.draw(area, days, ...place) - (isEmpty ? EMPTY : 0) - (isOpen(longer[i]!) || !hasOpen ? 0 : Infinity)
    })
    const i = gains.indexOf(Math.max(...gains))
    longer[i] = { ...longer[i]!, days: longer[i]!.days + 1 }
  }
  return longer
}
