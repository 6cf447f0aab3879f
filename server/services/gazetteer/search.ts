import type { City } from '@contract/records/city'
import type { Point } from '@contract/records/point'
import type { Search, Spot } from '../places'
import type { Sight } from './tables'
import { distance } from '@contract/records/point'
import { cities, cityOf, searchCities, shortName } from './cities'
import { sights, stations } from './tables'

/** What the map finds: a place, or a station that is nothing but one. */
type Findable = Pick<Sight, 'name' | 'city_code' | 'district' | 'address' | 'latitude' | 'longitude' | 'label' | 'hot'> & { id: Spot['id'] }

/** Whoever types 广州 looks for its sights before its stations. */
const BEHIND_SIGHTS = -500

const findable: readonly Findable[] = [
  ...sights,
  ...stations.map(station => ({ ...station, id: `station-${station.name}`, address: station.district || cityOf(station.city_code).name, label: '车站', hot: BEHIND_SIGHTS })),
]

export function spotOf(sight: Findable): Spot {
  const city = cityOf(sight.city_code)
  return {
    id: sight.id,
    title: sight.name,
    address: sight.address,
    label: sight.label,
    province: city.province,
    city: city.name,
    district: sight.district,
    location: { lat: sight.latitude, lng: sight.longitude },
  }
}

function spotOfCity(city: City): Spot {
  return {
    id: `city-${city.code}`,
    title: city.name,
    address: city.province,
    label: '城市',
    province: city.province,
    city: city.name,
    district: '',
    location: { lat: city.latitude, lng: city.longitude },
  }
}

/** 广州火车站 is 广州站, 昆山高铁南站 昆山南站. */
const railway = /(?<=[\u4E00-\u9FFF])(?:火车|高铁|动车)(?=[东西南北]?站)/g

/** Places by name, city, district, label or pinyin of the city, stations by name and city, the best matches first. */
export function searchSpots({ text, city, province, size = 20 }: Search): Spot[] {
  const words = text.toLowerCase().replace(railway, '').split(/[\s,，、]+/).filter(Boolean)
  if (!words.length)
    return []
  const near = (spot: Spot) => (city && spot.city === city.name ? 2000 : 0) + (province && spot.province === province ? 1000 : 0)
  const found = findable.flatMap((sight) => {
    const scores = words.map(word => scoreOf(sight, word))
    if (scores.includes(0))
      return []
    const spot = spotOf(sight)
    return [{ spot, score: scores.reduce((sum, score) => sum + score, 0) + sight.hot + near(spot) }]
  })
  const towns = searchCities(cities, text).map((town) => {
    const spot = spotOfCity(town)
    return { spot, score: (town.province.includes(text) && !town.name.includes(text) ? 100 : 700) + near(spot) }
  })
  return [...found, ...towns]
    .sort((a, b) => b.score - a.score)
    .slice(0, size)
    .map(row => row.spot)
}

function scoreOf(sight: Findable, word: string): number {
  const name = sight.name.toLowerCase()
  const city = cityOf(sight.city_code)
  if (name === word)
    return 1500
  if (name.startsWith(word))
    return 900
  if (name.includes(word))
    return 600
  const town = shortName(city)
  // 杭州西湖, typed in one go.
  if (word.startsWith(town) && word.length > town.length)
    return scoreOf(sight, word.slice(town.length).replace(/^市/, '') || town)
  // Nobody looks for a station by the district in which it stands.
  if (sight.label === word || (sight.label !== '车站' && sight.district.startsWith(word)))
    return 400
  return searchCities([city], word).length ? 300 : 0
}

/** What stands nearest to a point, and how many metres away. */
export function nearestSpot(point: Point): { spot: Spot, metres: number } {
  const away = findable.map(place => distance(point, place))
  const metres = away.reduce((least, one) => Math.min(least, one), Infinity)
  return { spot: spotOf(findable[away.indexOf(metres)]!), metres }
}

/** Places around a point, nearest first. */
export function nearbySights(point: Point, count = 20): { sight: Sight, metres: number }[] {
  return sights
    .map(sight => ({ sight, metres: distance(point, sight) }))
    .sort((a, b) => a.metres - b.metres)
    .slice(0, count)
}
