import type { City } from '@contract/records/city'
import type { Dish, Sight } from '../../services/gazetteer/tables'
import { cities, cityOf, findSight, provinces, resolveCity, shortName, sightsOf } from '../../services/gazetteer/cities'
import { bases, dishes, nicknames, parts, regions, sights, strangers, wordsFor } from '../../services/gazetteer/tables'
import { stationLabels } from '../../services/labels'
import { grouped } from '../maps'

/** What a word in a text can stand for. */
export type Named
  = | { kind: 'city', city: City }
    /** Several cities under one name: a province, or what people call a part of the country. */
    | { kind: 'region', name: string, cities: City[] }
    /** A town of its own within a city, such as 阳朔. */
    | { kind: 'town', name: string, city: City, sights: readonly Sight[] }
    | { kind: 'sight', sight: Sight }
    | { kind: 'dish', dish: Dish }
    /** A famous place that no table has, the city in which it lies, if it does, and one near it that has some; none is near to places abroad. */
    | { kind: 'stranger', name: string, within?: City, near?: City }

export type Entry = [word: string, named: Named[]]

/** Endings that people leave out: 盘山 for 盘山风景名胜区. */
export const ending = /(?:风景名胜区|文化旅游区|国家湿地公园|国家森林公园|风景区|景区|(?:古城|国家)?遗址公园|历史文化街区|文化休闲街区|传统街区|历史街区|历史风貌区|传统风貌区|民俗博览区|文创街区|步行街|文创园|主题公园|海滨公园|公园|长城|古镇|学村|村|沙滩|炮台|乐园|广场|码头|大峡谷|石林)$/

/** What is left of a name when the city is taken off it says nothing. */
const isAnywhere = /^(?:博物[馆院]|野生动物园|美术馆|图书馆|大剧院|大教堂|[动植]物园|湿地公园|步行街|工业博物馆|国际机场|[东西南北]站)$/

/** What is left of such names are words of every day: 人民公园, 海洋公园, 龙井村. */
export const isCommon = (word: string) => wordsFor('common').includes(word)

/** Every name that is understood without knowing more. */
export const names = new Map<string, Named[]>()

function add(word: string, named: Named) {
  if (word.length > 1)
    names.set(word, [...names.get(word) ?? [], named])
}

const words = (list: string) => list.split(' ').filter(Boolean)

for (const city of cities) {
  for (const word of new Set([city.name, shortName(city)])) {
    if (!provinces.some(province => province.short === word && province.name !== city.name && province.name !== city.province))
      add(word, { kind: 'city', city })
  }
}
for (const province of provinces) {
  const own = cities.filter(city => city.province === province.name)
  for (const word of new Set([province.name, province.short])) {
    if (!names.has(word))
      add(word, { kind: 'region', name: province.short, cities: own })
  }
}
for (const { name, cities: list } of parts) {
  const own = words(list).map(city => resolveCity(city)!)
  add(name, own.length > 1 ? { kind: 'region', name, cities: own } : { kind: 'city', city: own[0]! })
}
for (const { city, names: list, own } of strangers) {
  const near = resolveCity(city) ?? undefined
  words(list).forEach(name => names.has(name) || add(name, { kind: 'stranger', name, near }))
  words(own).forEach(name => names.has(name) || add(name, { kind: 'stranger', name, within: near, near }))
}

for (const sight of sights)
  add(sight.name, { kind: 'sight', sight })
for (const dish of dishes)
  add(dish.name, { kind: 'dish', dish })

/** What stands for a place in a wish, and for any place of its kind in a story: 看熊猫. */
export const longings: Entry[] = []

/** 天池 is a lake on more than one mountain. */
const shared = new Map<string, Named[]>()

/** What else a place is called in its own city, and what stands in it. */
export const called = new Map<Sight, { there: string[], within: string[] }>()
for (const { city, place, names: everywhere, there, within, wished } of nicknames) {
  const sight = findSight(city, place)
  for (const name of words(everywhere)) {
    if (names.get(name) === shared.get(name)) {
      add(name, { kind: 'sight', sight })
      shared.set(name, names.get(name)!)
    }
  }
  called.set(sight, { there: [...words(everywhere).filter(name => names.get(name)!.some(one => one.kind === 'sight')), ...words(there)], within: words(within) })
  longings.push(...words(wished).map((word): Entry => [word, [{ kind: 'sight', sight }]]))
}

const short = new Map<string, Named[]>()
for (const sight of sights) {
  const city = shortName(cityOf(sight.city_code))
  const whole = [sight.name, ...sight.name.split(/[（）]/)]
  const shorter = whole.flatMap(word => [word, word.startsWith(city) ? word.slice(city.length) : word])
  for (const word of new Set(shorter.flatMap(word => [word, word.replace(ending, '')]))) {
    if (word.length > 2 && !names.has(word) && !isAnywhere.test(word) && !isCommon(word))
      short.set(word, [...short.get(word) ?? [], { kind: 'sight', sight }])
  }
}
short.forEach((all, word) => names.set(word, all))

/** Districts that people still travel to as the towns they were. */
const ownTowns = new Set(wordsFor('town'))
/** 阳朔 for 阳朔县, 芷江 for 芷江侗族自治县. */
const ranks = new RegExp(`(?<=.{2})(?:(?:${wordsFor('people').join('|')})+自治)?[县市旗区]$`)
/** Without their rank, these are words of every day. */
const isWord = new Set(wordsFor('word'))

/** Counties and towns with places enough to be a journey's aim themselves. */
export const towns = [...new Set(sights.map(({ city_code, district }) => `${city_code}${district}`))].flatMap((key) => {
  const [city, district] = [cityOf(key.slice(0, 6)), key.slice(6)]
  const own = sightsOf(city.code).filter(sight => sight.district === district)
  const town = district.replace(ranks, '')
  const name = isWord.has(town) ? district : town
  return own.length > 2 && (/[县市旗]$/.test(district) || ownTowns.has(district)) && name !== shortName(city) ? [{ name, city, sights: own }] : []
})
/** 天台 is a roof, unless somebody goes there for days. */
export const wordTowns = new Set<string>()
for (const town of towns) {
  if (!names.has(town.name))
    add(town.name, { kind: 'town', ...town })
  const word = town.name.replace(ranks, '')
  if (isWord.has(word) && !names.has(word)) {
    add(word, { kind: 'town', ...town })
    wordTowns.add(word)
  }
}

/** Where so few places are known, the name of the county stands for the best of them: 瑞金, 丹寨. */
export const counties = new Map<string, Sight>()
for (const sight of [...sights].sort((a, b) => b.hot - a.hot)) {
  const name = sight.district.replace(ranks, '')
  if (/[县市旗]$/.test(sight.district) && name.length > 1 && !stationLabels.includes(sight.label) && !names.has(name) && !counties.has(name) && !isWord.has(name) && !wordsFor('everyday').includes(name))
    counties.set(name, sight)
}
for (const { name, city, place } of bases) {
  if (!names.has(name))
    counties.set(name, findSight(city, place))
}

for (const word of wordsFor('ordinary')) {
  if (!names.has(word))
    names.set(word, [])
}

/** As phones without Chinese letters write them; shorter ones are words of other languages. */
for (const { code, pinyin } of regions) {
  if (pinyin.length > 3 && !names.has(pinyin) && !code.endsWith('0000'))
    add(pinyin, { kind: 'city', city: cityOf(code) })
}

/** The names of each city's places. */
export const ownNames = grouped([...names].flatMap((entry) => {
  const codes = new Set(entry[1].flatMap(one => one.kind === 'sight' ? [one.sight.city_code] : []))
  return [...codes].map(code => [code, entry] as const)
}))
