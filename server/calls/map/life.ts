/*
 * Sums up where a user has been, as provinces and as cities with a position for each, from a
 * single query of his visited cities.
 */
import type { mapLifeCalls } from '@contract/calls/map/life'
import type { Handlers } from '../handler'
import { listVisitedCities } from '../../data/places/visits'
import { resolveCity } from '../../services/gazetteer/cities'
import { ok, signedIn } from '../handler'

export const mapLifeHandlers: Handlers<typeof mapLifeCalls> = {
  'map/Life getLifeInfo': signedIn(async ({ db, me }) => {
    const visited = await listVisitedCities(db, me.id)
    // Several cities may share a province, so provinces are made unique and empty ones dropped.
    return ok({
      provinceList: [...new Set(visited.map(({ province }) => province).filter(Boolean))].map(province_name => ({ province_name })),
      cityList: visited.map(({ city, latitude, longitude }) => {
        // The city's listed centre is preferred; a city not in the list keeps the position from
        // the visits.
        const centre = resolveCity(city)
        return { city_name: city, latitude: centre?.latitude ?? latitude, longitude: centre?.longitude ?? longitude }
      }),
    })
  }),
}
