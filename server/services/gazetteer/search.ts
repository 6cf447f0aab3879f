import type { City } from '@contract/records/city'
import type { Point } from '@contract/records/point'
import type { Search, Spot } from '../places'
import type { Sight } from './tables'
import { sightsCalled, sightsNearly } from '../../planner/names/asked'
import { towns } from '../../planner/names/dictionary'
import { simplified } from '../../simplified'
import { stationLabels } from '../labels'
import { cities, cityOf, provinces, resolveCity, searchCities, shortName } from './cities'
import { nearestOf } from './near'
import { sights, stations } from './tables'

/** What the map finds: a place, or a station that is nothing but one. */
type Findable = Pick<Sight, 'name' | 'city_code' | 'district' | 'address' | 'latitude' | 'longitude' | 'label' | 'hot'> & { id: Spot['id'] }

/** Whoever types 广州 looks for its sights before its stations. */
const BEHIND_SIGHTS = -500

/** A town stands behind the few sights that everybody knows. */
const BEHIND_FAMOUS = 1050

const findable: readonly Findable[] = [
  ...sights,
  ...stations.map(station => ({ ...station, id: `station-${station.name}`, address: station.district || cityOf(station.city_code).name, label: '车站', hot: BEHIND_SIGHTS })),
]

/** 萧山机场 is 杭州萧山国际机场. */
const withoutRank = (name: string) => name.replace(/国际(?=机场)/g, '')

/** The same with what a search compares. */
const compared = findable.map(place => ({ place, name: withoutRank(place.name.toLowerCase()), city: cityOf(place.city_code) }))

interface Before { key: string, name: string, city?: City }

/** 利川 for 利川市, but 黟县 and 东城区 as they are. */
const shortDistrict = (name: string) => name.replace(/(?<=..)[市县旗]$/, '')

/** What people say before the name of a place: its city, district, county or province, by what the place has on record. The longest come last. */
const before: readonly Before[] = [
  ...cities.flatMap(city => [shortName(city), city.name].map(name => ({ key: city.code, name, city }))),
  ...[...new Set(sights.map(({ district }) => district))].filter(Boolean).flatMap(key => [shortDistrict(key), key].map(name => ({ key, name }))),
  ...towns.map(({ name, sights: [sight] }) => ({ key: sight!.district, name })),
  ...provinces.flatMap(({ province: key, short }) => [short, key].map(name => ({ key, name }))),
].sort((a, b) => a.name.length - b.name.length)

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

/** 广州火车站 is 广州站, 昆山高铁南站 昆山南站, and in 成都 火车南站 成都南站. */
const railway = /(?:火车|高铁|动车)(?=[东西南北]站)|(?<=[\u4E00-\u9FFF])(?:火车|高铁|动车)(?=站)/g
/** Any of them. */
const someStation = /^(?:火车|高铁|动车)站$/

/** What a word finds: places by any of their names, those in cities that it speaks of, and behind the name of their city, district, county or province by the rest of it: 杭州西湖. */
interface Asked { word: string, called: ReadonlySet<Findable>, town?: City | null, towns: ReadonlySet<string>, within: ReadonlyMap<string, Asked> }

/** 浙江省杭州市西湖区灵隐寺 has three such names before it; a long text of nothing else isn't followed to its end. */
const MOST_BEFORE = 3

/** 大理州 is 大理, but in 青岛市市南区 the second sign belongs to what follows. */
const restOf = (word: string, name: string) => word.slice(name.length).replace(/[市县州省]$/.test(name) ? '' : /^[市县州省]/, '')

function ask(word: string, city?: City | null, left = MOST_BEFORE): Asked {
  const said = new Map(before.filter(({ name }) => left > 0 && word.startsWith(name) && word !== name).map(one => [one.key, one]))
  const within = new Map([...said].map(([key, { name, city }]) => [key, ask(restOf(word, name) || name, city, left - 1)]))
  return { word, called: new Set(sightsCalled(word, city)), town: resolveCity(word), towns: new Set(searchCities(cities, word).map(({ code }) => code)), within }
}

/** As much as people write behind a name. */
const MOST_BEHIND = 4

/** What somebody may mean by a name that no place has, or by one with more behind it: 鼓浪屿攻略, 外滩夜景. */
export function sightsMeant(text: string, city?: City | null): Sight[] {
  const within = cities.filter(one => text.startsWith(shortName(one))).map(one => [text.slice(shortName(one).length), one] as const)
  const ways = [[text, city] as const, ...within].filter(([word]) => word.length > 1)
  const shorter = Array.from({ length: MOST_BEHIND }, (_, i) => text.slice(0, -i - 1)).filter(word => word.length > 1)
  return [...[sightsCalled, sightsNearly].flatMap(find => ways.map(([word, city]) => () => find(word, city))), ...shorter.map(word => () => sightsCalled(word, city))]
    .reduce<Sight[]>((found, find) => found.length ? found : find(), [])
}

/** Each is looked for among all places, while everybody else waits; nobody types so many. */
const MOST_WORDS = 12

/** Places by name, city, district, label or pinyin of the city, stations by name and city, the best matches first. */
export function searchSpots({ text, city, province, size = 20 }: Search): Spot[] {
  const words = withoutRank(simplified(text).toLowerCase()).replace(railway, '').split(/[\s,，、]+/).filter(Boolean).slice(0, MOST_WORDS).map(word => word.replace(someStation, '车站'))
  if (!words.length)
    return []
  const near = (place: { province: string, name: string }) => (city && place.name === city.name ? 2000 : 0) + (province && place.province === province ? 1000 : 0)
  const asked = words.map(word => ask(word, city))
  const found = compared.flatMap((one) => {
    const scores = asked.map(word => scoreOf(one, word))
    return scores.includes(0) ? [] : [{ spot: () => spotOf(one.place), score: scores.reduce((sum, score) => sum + score, 0) + one.place.hot + near(one.city) }]
  })
  const meant = resolveCity(text)
  const towns = searchCities(cities, text).map(town => ({ spot: () => spotOfCity(town), score: (town === meant ? BEHIND_FAMOUS : town.province.includes(text) && !town.name.includes(text) ? 100 : 700) + near(town) }))
  const all = [...found, ...towns]
  const nearly = all.length ? [] : sightsMeant(words.join(''), city).map(sight => ({ spot: () => spotOf(sight), score: sight.hot + near(cityOf(sight.city_code)) }))
  return [...all, ...nearly]
    .sort((a, b) => b.score - a.score)
    .slice(0, size)
    .map(({ spot }) => spot())
}

/** A county goes by its name without the last sign; what is called like a district of a city is often something else: 西湖. */
const isCounty = (district: string, word: string) => /[市县旗]$/.test(district) && [district, district.slice(0, -1)].includes(word)

function scoreOf(one: typeof compared[number], { word, called, town, towns, within }: Asked): number {
  const { place, name, city } = one
  if (name === word)
    return 1500
  if (called.has(place) || (place.label === '机场' && word.endsWith('机场') && name.endsWith(word)))
    return 1400
  // Whoever names a town looks for what it is known for, whether that bears its name or not.
  if ((town === city || isCounty(place.district, word)) && !stationLabels.includes(place.label))
    return 800 + 2 * place.hot
  if (name.startsWith(word))
    return 900
  if (name.includes(word))
    return 600
  // 荆州区 begins like 荆州.
  const rests = within.size ? [city.code, place.district, city.province].flatMap(key => within.get(key) ?? []) : []
  if (rests.length)
    return Math.max(...rests.map(rest => scoreOf(one, rest)))
  // Nobody looks for a station by the district in which it stands.
  if (place.label === word || (place.label !== '车站' && place.district.startsWith(word)))
    return 400
  return towns.has(city.code) ? 300 : 0
}

const nearestFindable = nearestOf(findable)
const nearestSights = nearestOf(sights)

/** What stands nearest to a point, and how many metres away. */
export function nearestSpot(point: Point): { spot: Spot, metres: number } {
  const [{ place, metres }] = nearestFindable(point) as [{ place: Findable, metres: number }]
  return { spot: spotOf(place), metres }
}

/** Places around a point, nearest first. */
export const nearbySights = (point: Point, count = 20): { sight: Sight, metres: number }[] => nearestSights(point, count).map(({ place: sight, metres }) => ({ sight, metres }))
