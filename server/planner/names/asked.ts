import type { City } from '@contract/records/city'
import type { Sight } from '../../services/gazetteer/tables'
import type { Entry, Named } from './dictionary'
import { cities, provinces, shortName } from '../../services/gazetteer/cities'
import { grouped } from '../maps'
import { called, longings, names } from './dictionary'
import { otherEndings } from './kinds'
import { Misspelt } from './misspelt'
import { namesThere } from './there'

const sightsIn = (named: readonly Named[] = []) => named.flatMap(one => one.kind === 'sight' ? [one.sight] : [])

/** What a text must say more for: the city, or that somebody wishes for something. Whoever looks for a place says no more than this. */
const alsoCalled = grouped([
  ...[...called].flatMap(([sight, { there, within }]) => [...there, ...within].filter(word => !names.has(word)).map(word => [word, sight] as const)),
  ...longings.flatMap(([word, named]) => sightsIn(named).map(sight => [word, sight] as const)),
])

function calledThere(word: string, city: City): Sight[] {
  const { own, others, within } = namesThere(city)
  return [own, others, within].flatMap(entries => entries.filter(([name]) => name === word).flatMap(([, named]) => sightsIn(named)))
}

/** Where the word itself says which city is meant, or at least which province: 湖南省博物馆. */
function citiesIn(word: string): readonly City[] {
  const province = provinces.find(({ short }) => word.startsWith(short))
  return cities.filter(city => word.startsWith(shortName(city)) || city.province === province?.province)
}

/** The places that somebody looks for by a name, whichever of theirs it is. */
export function sightsCalled(word: string, city?: City | null): Sight[] {
  const known = [...sightsIn(names.get(word)), ...alsoCalled.get(word) ?? []]
  return [...known, ...(city ? [city] : known.length ? [] : citiesIn(word)).flatMap(city => calledThere(word, city))]
}

let misspelt: Misspelt | undefined

/** Those that he may mean by one that nothing is called by: with another word for the kind, or a wrong letter. */
export function sightsNearly(word: string, city?: City | null): Sight[] {
  const others = otherEndings(word, word).flatMap(other => other === word ? [] : sightsCalled(other, city))
  if (others.length)
    return others
  misspelt ??= new Misspelt([...names].filter(([name, named]) => name.length > 2 && sightsIn(named).length) as Entry[])
  return misspelt.nearly(word).flatMap(([, named]) => sightsIn(named))
}
