/*
 * Finds places and addresses through an outside geocoder, joined with the bundled tables or
 * replaced by them when it gives nothing. Points leave through toOutside and come back through
 * fromOutside, so callers stay in the app's own coordinates. A reply is checked against one
 * schema, then its features become spots, without those that regionOf can't place. Searches,
 * sights and addresses share one way out, so a failure in one of them rests the others too.
 */
import type { City } from '@contract/records/city'
import type { Point } from '@contract/records/point'
import type { Geocoder } from '../geocoder'
import type { PlaceSearch, Search, Spot } from '../places'
import { distance } from '@contract/records/point'
import { z } from 'zod'
import { localPlaces } from '../gazetteer/places'
import { localGeocoder } from '../geocoder'
import { joinSpots, known } from '../joinSpots'
import { nameNear } from '../unnamed'
import { fromOutside, toOutside } from './datum'
import { labelOf } from './labels'
import { regionOf } from './region'
import { wayTo } from './way'

/**
 * A property of the wrong type, such as null, counts as missing instead of spoiling its whole
 * feature.
 */
const text = z.string().optional().catch(undefined)
const feature = z.object({
  geometry: z.object({ coordinates: z.tuple([z.number(), z.number()]) }),
  properties: z.object({
    name: text,
    street: text,
    housenumber: text,
    district: text,
    city: text,
    county: text,
    state: text,
    countrycode: text,
    osm_key: text,
    osm_value: text,
    osm_type: text,
    osm_id: z.number().optional().catch(undefined),
  }),
})
type Feature = z.infer<typeof feature>
/** One odd entry doesn't spoil the others. */
const collection = z.object({ features: z.array(feature.nullable().catch(null)) })

const toSee = new Set(['attraction', 'museum', 'viewpoint', 'theme_park', 'zoo', 'aquarium'])

const DAY = 86_400_000
/** West, south, east, north. */
const CHINA = '73.4,3.8,135.1,53.6'

/** Those in China. */
function spotsOf(features: Feature[]): Spot[] {
  return features.map(spotOf).filter(spot => spot !== undefined)
}

/** Places and addresses from a geocoder over OpenStreetMap, together with the bundled ones. */
export function onlinePlaces(address: string): { places: PlaceSearch, geocoder: Geocoder } {
  const { ask } = wayTo('Places (PLACES_URL)', { holds: DAY })

  // Undefined means that the service gave no answer, an empty list that it knows nothing there;
  // search tells the two apart.
  async function load(path: string, query: Record<string, string>): Promise<Feature[] | undefined> {
    const found = await ask(`${address}/${path}?${new URLSearchParams(query)}`, collection)
    return found?.features.filter(feature => feature !== null)
  }

  // Five decimals are about a metre. The URL is also the key of the remembered answer, so points
  // that round alike share one.
  function around(point: Point, limit: number) {
    const { latitude, longitude } = toOutside(point)
    return load('reverse', { lat: latitude.toFixed(5), lon: longitude.toFixed(5), limit: String(limit) })
  }

  async function search(wanted: Search): Promise<Spot[]> {
    const q = wanted.text.trim()
    if (!q)
      return []
    // Two decimals, about a kilometre, are enough to prefer places near the city. Without a city
    // the spread below adds nothing.
    const near = wanted.city && toOutside(wanted.city)
    const [ours, found] = await Promise.all([
      localPlaces.search(wanted),
      load('api', { q, limit: '20', bbox: CHINA, ...near && { lat: near.latitude.toFixed(2), lon: near.longitude.toFixed(2) } }),
    ])
    return found ? joinSpots(ours.map(known), spotsOf(found), wanted) : ours
  }

  /** Every hotel and signpost counts as tourism, too. */
  async function sights(city: City): Promise<Spot[]> {
    const { latitude, longitude } = toOutside(city)
    const found = await load('api', { q: city.name, osm_tag: 'tourism', limit: '50', lat: latitude.toFixed(2), lon: longitude.toFixed(2) })
    // An exact comparison works because regionOf gives cities the names of the app's own table.
    const spots = spotsOf(found?.filter(({ properties }) => toSee.has(properties.osm_value ?? '')) ?? []).filter(spot => spot.city === city.name)
    return joinSpots((await localPlaces.sights(city)).map(known), spots, { text: city.name, size: 50 })
  }

  return {
    places: {
      search,
      sights,
      near: async (point, count = 20) => {
        const found = await around(point, count)
        // If there are features but none in China, the list is empty and the bundled places aren't
        // asked.
        return found?.length ? spotsOf(found) : localPlaces.near(point, count)
      },
    },

    geocoder: {
      async addressOf(point) {
        const found = await around(point, 5)
        if (!found?.length)
          return localGeocoder.addressOf(point)
        const [spot] = spotsOf(found)
        if (!spot)
          return undefined
        const { title, province, city, district, address, location } = spot
        // From 200 m on, the point isn't at the spot itself, so nameNear words the title; at 150 m
        // the title stands as it is.
        const name = distance(point, { latitude: location.lat, longitude: location.lng }) < 200 ? title : nameNear(title)
        return { title: name, nation: '中国', province, city, district, address, address_name: name }
      },
    },
  }
}

/**
 * The id joins type and number, as OpenStreetMap counts nodes, ways and relations apart; without a
 * number the raw coordinates serve. An empty name falls through to road, district, then city.
 */
function spotOf({ geometry, properties }: Feature): Spot | undefined {
  const { name, street, housenumber = '', osm_type = '', osm_id, osm_key, osm_value } = properties
  const point = fromOutside(geometry.coordinates)
  const region = regionOf(properties, point)
  if (!region)
    return undefined
  // Only a number that ends in a digit gets its 号: 12 becomes 12号, while 12号 and 12A stay.
  const road = street && street + housenumber.replace(/\d$/, '$&号')
  return {
    id: osm_id ? `${osm_type}${osm_id}` : geometry.coordinates.join(),
    title: name || road || region.district || region.city,
    address: road || region.city + region.district,
    label: labelOf(osm_key, osm_value),
    ...region,
    location: { lat: point.latitude, lng: point.longitude },
  }
}
