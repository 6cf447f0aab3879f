import type { City } from '@contract/records/city'
import type { Wish } from '../wish'
import type { Area } from './areas'
import { distance } from '@contract/records/point'
import { services } from '../../services'
import { shortName } from '../../services/gazetteer/cities'
import { lodgingOf } from '../days/lodging'
import { foundSight } from '../foundSight'
import { areaOfCity } from './areas'

/** Some regions are called cities that take a day to cross. */
const AROUND = 60_000
const [FEWEST, MOST] = [4, 30]

/** Cities of the wish without places on record, with what the map knows to see there. */
export async function findAreas({ aims }: Wish): Promise<Area[]> {
  const unknown = aims.flatMap(({ named }) => named.kind === 'city' && !areaOfCity(named.city) ? [named.city] : [])
  return (await Promise.all(unknown.map(findArea))).flat()
}

async function findArea(city: City): Promise<Area[]> {
  const spots = await services.places.sights(city)
  const sights = spots
    // The best known come first.
    .map((spot, i) => foundSight(spot, 88 - i))
    .filter(sight => distance(sight, city) < AROUND)
    .slice(0, MOST)
  return sights.length < FEWEST ? [] : [{ name: shortName(city), city, sights, lodging: lodgingOf(sights) }]
}
