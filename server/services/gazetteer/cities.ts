import type { City, CityGroup, OpenCity } from '@contract/records/city'
import type { Region, Sight } from './tables'
import { findCity, isPrefecture } from '@contract/records/city'
import { sceneOfPlace } from '../../pictures/kinds'
import { pictures } from '../../pictures/urls'
import { stationLabels } from '../labels'
import { dishes, regions, shops, sights } from './tables'

const hotNames = ['北京', '上海', '成都', '杭州', '重庆', '西安', '厦门', '大理', '长沙', '青岛', '三亚', '苏州', '丽江', '桂林', '泉州', '敦煌']

/** So many cities stand around one in a list. */
const NEIGHBOURS = 4

const isProvince = (region: Region) => region.code.endsWith('0000')
const cityRegions = regions.filter(region => !isProvince(region))

export const provinces = regions.filter(isProvince)

export const cities: readonly City[] = cityRegions.map(region => ({
  city_code: region.code,
  code: region.code,
  name: region.name,
  city_name: region.name,
  province: region.province,
  latitude: region.latitude,
  longitude: region.longitude,
}))

const byCode = new Map(cities.map(city => [city.code, city]))
const shortNames = new Map(cityRegions.map(region => [region.code, region.short]))
const pinyins = new Map(cityRegions.map(region => [region.code, region.pinyin]))

/** For codes that our own tables hold. */
export function cityOf(code: string): City {
  const city = byCode.get(code)
  if (!city)
    throw new Error(`No city has the code ${code}`)
  return city
}

const shortByName = new Map(cityRegions.map(region => [region.name, region.short]))

/** The same for a city's name alone, known here or not. */
export const shortCityName = (name: string) => shortByName.get(name) ?? (name.length > 2 ? name.replace(/市$/, '') : name)

/** The provinces of all cities, by their short names. */
export const provinceByCity: ReadonlyMap<string, string> = new Map(cityRegions.map(region => [region.short, region.province]))

/** 杭州 for 杭州市, 延边 for 延边朝鲜族自治州. */
export const shortName = (city: City) => shortNames.get(city.code) ?? city.name

export const resolveCity = (value: unknown) => findCity(cities, value)

export const hotCities = hotNames.map(name => resolveCity(name)!)

function byLetter(regions: readonly Region[]): CityGroup[] {
  return [...new Set(regions.map(region => region.letter))].sort().map(initial => ({
    initial,
    list: regions
      .filter(region => region.letter === initial)
      .sort((a, b) => a.pinyin.localeCompare(b.pinyin))
      .map(region => cityOf(region.code)),
  }))
}

export const cityIndex = byLetter(cityRegions)

function byCity<Row extends { city_code: string }>(rows: readonly Row[]): ReadonlyMap<string, Row[]> {
  const groups = new Map<string, Row[]>(rows.map(row => [row.city_code, []]))
  rows.forEach(row => groups.get(row.city_code)!.push(row))
  return groups
}
const sightsByCity = byCity(sights.toSorted((a, b) => b.hot - a.hot))
const [dishesByCity, shopsByCity] = [byCity(dishes), byCity(shops)]

/** A city's places, the best known first. */
export const sightsOf = (code: string): readonly Sight[] => sightsByCity.get(code) ?? []

/** Those to choose from: whoever chooses another one finds nothing there. */
export const knownCityIndex = byLetter(cityRegions.filter(({ code }) => sightsByCity.has(code)))

const byPlace = new Map(sights.map(sight => [`${shortNames.get(sight.city_code)} ${sight.name}`, sight]))

/** For names that our own tables hold. */
export function findSight(city: string, name: string): Sight {
  const sight = byPlace.get(`${city} ${name}`)
  if (!sight)
    throw new Error(`${city} has no place ${name}`)
  return sight
}

/** Each city shows its best known place, or the next one where the cities beside it show the same sight. */
function withPictures(list: Omit<OpenCity, 'page_top_image'>[]): OpenCity[] {
  const shown: string[] = []
  return list.map((city) => {
    const own = sightsOf(city.code)
    const chosen = own.find(sight => !shown.slice(-NEIGHBOURS).includes(sceneOfPlace(sight))) ?? own[0]!
    shown.push(sceneOfPlace(chosen))
    return { ...city, page_top_image: pictures.place(chosen.id) }
  })
}

/** So many sights make a city's fame, however many more are on record. */
const BEST = 15

/** The cities with places on record, the most famous first. */
export const openCities: OpenCity[] = withPictures([...new Set(sights.map(sight => sight.city_code))].map((code) => {
  const city = cityOf(code)
  const own = sightsOf(code).filter(({ label }) => !stationLabels.includes(label))
  const eaten = dishesByCity.get(code) ?? []
  return {
    ...city,
    province_name: city.province,
    scenic_note: own.slice(0, 3).map(sight => sight.name).join(' · '),
    views: own.slice(0, BEST).reduce((sum, sight) => sum + sight.hot ** 2, 0),
    location_count: own.length,
    shop_count: shopsByCity.get(code)?.length ?? 0,
    food_count: eaten.filter(dish => dish.kind !== '特产').length,
    snacks_count: eaten.filter(dish => dish.kind === '特产').length,
  }
}).sort((a, b) => b.views - a.views))

/** Cities whose name or province holds the text, or whose pinyin begins with it. */
export function searchCities<Found extends City>(list: readonly Found[], text: string): Found[] {
  const wanted = text.trim().toLowerCase()
  if (!wanted)
    return [...list]
  const pinyin = (city: City) => pinyins.get(city.code) ?? ''
  const isCalled = (city: City) => Number(pinyin(city) === wanted || city.name === `${wanted}市`)
  return list
    .filter(city => city.name.includes(wanted) || city.province.includes(wanted) || isPrefecture(city, wanted) || pinyin(city).startsWith(wanted))
    // xian is 西安 before it is the beginning of 襄阳, and 吉林 is a city before it is a province.
    .sort((a, b) => isCalled(b) - isCalled(a))
}
