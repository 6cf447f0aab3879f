import type { Point } from '@contract/records/point'
import { areas } from '../../services/gazetteer/areas'
import { cities } from '../../services/gazetteer/cities'
import { sights } from '../../services/gazetteer/tables'
import { findNames } from './index'

const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length

/** Where words lead that no search finds: to the city that they name, and to its district, as far as places are known there. */
export function addressed(text: string): Point | undefined {
  const [city] = findNames(text, ['city']).flatMap(({ named }) => named.flatMap(one => one.kind === 'city' ? [one.city] : []))
  const named = areas.filter(({ name, city_code }) => name.length > 2 && text.includes(name) && (!city || city_code === city.code))
  // Many cities have a 鼓楼区.
  const district = city || named.length === 1 ? named[0] : undefined
  const there = sights.filter(sight => sight.city_code === district?.city_code && sight.district === district.name)
  if (there.length)
    return { latitude: mean(there.map(({ latitude }) => latitude)), longitude: mean(there.map(({ longitude }) => longitude)) }
  const town = city ?? cities.find(({ code }) => code === district?.city_code)
  return town && { latitude: town.latitude, longitude: town.longitude }
}
