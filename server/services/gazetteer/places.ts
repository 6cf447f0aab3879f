/*
 * Answers each place query from the tables in memory, as spots.
 */
import type { PlaceSearch } from '../places'
import { nearbySights, searchSpots, spotOf } from './search'
import { sights } from './tables'

/** Looks among the places that are on record. */
export const localPlaces: PlaceSearch = {
  search: async wanted => searchSpots(wanted),
  // The filter makes a new array, so sorting leaves the shared table alone.
  sights: async city => sights.filter(sight => sight.city_code === city.code).sort((a, b) => b.hot - a.hot).map(spotOf),
  near: async (point, count) => nearbySights(point, count).map(({ sight }) => spotOf(sight)),
}
