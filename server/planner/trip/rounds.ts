import type { Named } from '../names'
import type { Wish } from '../wish'
import type { Area } from './areas'
import type { Leg, Scales } from './legs'
import { distance } from '@contract/records/point'
import { resolveCity, shortName } from '../../services/gazetteer/cities'
import { rounds } from '../../services/gazetteer/tables'
import { ends, isWithin, seenWith } from '../days/habits'
import { areaOfBase, areaOfCity, areaOfTown } from './areas'

function areaOf(name: string): Area {
  const city = resolveCity(name)
  return areaOfBase(name) ?? (city && areaOfCity(city)) ?? areaOfTown(name)
}

interface Round {
  /** Each is a way to name the round, by one word or several. */
  names: string[][]
  months?: [number, number]
  isHired: boolean
  stays: { name: string, days: number }[]
  days: number
}

const all = rounds.map(({ names, months, by, stays }): Round => {
  const list = stays.split(' ').map(stay => ({ name: stay.slice(0, -1), days: Number(stay.at(-1)) }))
  return {
    names: names.split(' ').map(name => name.split('+')),
    months: months ? months.split('-').map(Number) as [number, number] : undefined,
    isHired: by === 'car',
    stays: list,
    days: list.reduce((sum, { days }) => sum + days, 0),
  }
})

function legsOf({ stays, isHired }: Round): Leg[] {
  const nights = stays.filter(({ days }) => days).map(({ name, days }) => ({ area: areaOf(name), days }))
  /** Each place is seen from the base that it lies next to. */
  const isNext = ({ name, lodging }: Area, place: Area['lodging']) => nights.every(({ area }) => area.name === name || distance(area.lodging, place) >= distance(lodging, place))
  const endAt = (i: number) => stays.at(i)!.days ? undefined : areaOf(stays.at(i)!.name)
  return nights.map(({ area, days }, i) => ({
    area: { ...area, sights: area.sights.filter(sight => isNext(area, ends.get(sight) ?? sight)) },
    days,
    isHired,
    from: i ? undefined : endAt(0),
    to: i < nights.length - 1 ? undefined : endAt(-1),
  }))
}

const nameOf = (named: Named) => named.kind === 'city' ? shortName(named.city) : named.kind === 'sight' ? named.sight.name : named.kind === 'dish' ? '' : named.name

/** Whether one comes by there, or is there all the time: 四川 for 稻城亚丁. */
function leadsTo(legs: readonly Leg[], named: Named): boolean {
  return legs.some(({ area }) => named.kind === 'region' ? named.cities.includes(area.city) : named.kind === 'city' ? area.city === named.city : named.kind === 'sight' ? area.sights.includes(seenWith(named.sight)) : named.kind === 'town' && area.sights.includes(named.sights[0]!))
}

/** 新疆七天，不去喀纳斯: the others on the way. */
function wantedOf(round: Round, { without }: Wish): Round {
  const stays = without.length ? round.stays.filter(({ name }) => !without.includes(areaOf(name).lodging)) : round.stays
  return { ...round, stays, days: stays.reduce((sum, { days }) => sum + days, 0) }
}

/** The round that everybody makes there: as long as the wish, or the longest below that. */
export function roundFor(wish: Wish, days: number): Leg[] | undefined {
  const { aims, limits, isEither, withoutCities, season } = wish
  if (limits.isOnly || isEither)
    return undefined
  const names = aims.map(({ named, word = '' }) => all.some(({ names }) => names.flat().includes(word)) ? word : nameOf(named))
  const ranked = all.flatMap((round) => {
    const called = round.names.find(words => words.every(word => names.includes(word)))
    const isInTime = !round.months || isWithin(round.months, season.month)
    const wanted = called && isInTime ? wantedOf(round, wish) : undefined
    // What is made for the season comes first.
    return called && wanted?.days && wanted.days <= days ? [{ round: wanted, called, rank: called.length * 1000 + (round.months ? 100 : 0) + wanted.days }] : []
  }).sort((a, b) => b.rank - a.rank)
  for (const { round, called } of ranked) {
    const legs = legsOf(round)
    const isWanted = legs.every(({ area }) => withoutCities.every(({ code }) => code !== area.city.code))
    if (isWanted && aims.every(({ named }, i) => called.includes(names[i]!) || leadsTo(legs, named)))
      return legs
  }
  return undefined
}

/** Days that the round leaves over go where they bring most, as long as there is something to see. */
export function stretched(legs: readonly Leg[], days: number, scales: Scales): Leg[] {
  const longer = [...legs]
  for (let left = days - legs.reduce((sum, { days }) => sum + days, 0); left > 0; left--) {
    const gains = longer.map(({ area, days }, i) => {
      // The day of the way home may be empty, and no other one.
      const place = [longer[i - 1]?.area, i === longer.length - 1] as const
      const isWorthIt = scales.enough(area, days + 1) > days && scales.fills(area, days + 1, ...place)
      return isWorthIt ? scales.draw(area, days + 1, ...place) - scales.draw(area, days, ...place) : -Infinity
    })
    const most = Math.max(...gains)
    if (most === -Infinity)
      break
    const i = gains.indexOf(most)
    longer[i] = { ...longer[i]!, days: longer[i]!.days + 1 }
  }
  return longer
}
