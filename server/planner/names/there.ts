import type { City } from '@contract/records/city'
import type { Sight } from '../../services/gazetteer/tables'
import type { Entry } from './dictionary'
import { provinces, shortName } from '../../services/gazetteer/cities'
import { sights } from '../../services/gazetteer/tables'
import { remembering } from '../maps'
import { called, ending, isCommon, names } from './dictionary'
import { otherEndings, soleOfKind } from './kinds'
import { inLatin } from './latin'

/** 辽宁省博物馆 is 辽博, 省博 and 辽宁博物馆, 大同市博物馆 is 市博: those that are called after their province or city alone. */
function museumNames(name: string, city: City): string[] {
  const [, of, rank] = name.match(/^(.+?)([省市]|(?:[\u4E00-\u9FA5]{2,3}族?)?自治区)?博物[馆院]/) ?? []
  const province = provinces.find(({ name }) => name === city.province)!
  if (!of || ![province.short, shortName(city)].includes(of))
    return name.includes('博物馆') ? [`${name.replace(/^中国/, '').replace(shortName(city), '')[0]}博`, name.replace(/物馆.*/, '')] : []
  const isCity = of === shortName(city)
  const ranks = isCity ? ['市'] : province.name.endsWith('自治区') ? ['区', '自治区', '省'] : ['省']
  return [...ranks.flatMap(rank => [rank, `${of}${rank}`]), of, of[0]!, `${of}${rank ?? ''}`].flatMap(of => [`${of}博`, `${of}博物馆`, `${of}博物院`]).filter(word => word.length < 4 || !/^.博物/.test(word) || /^[省市区]/.test(word))
}

interface NamesThere {
  /** Those that are understood with a wrong letter, too. */
  own: Entry[]
  /** The same with other words for their kinds, and in Latin letters. */
  others: Entry[]
  /** What stands in a place, by which people speak of the whole: 佛香阁 in 颐和园. */
  within: Entry[]
}

/** How the places of a city are written by somebody who needn't say which city he is in. */
export const namesThere = remembering((city: City): NamesThere => {
  const places = sights.filter(sight => sight.city_code === city.code)
  const isKnown = (word: string) => names.get(word)?.some(one => one.kind === 'dish' || (one.kind === 'sight' && one.sight.city_code === city.code))
  const taken = new Set<string>()
  /** The first that claims a name has it. */
  const entries = (all: [string, Sight][]) => all.flatMap(([word, sight]): Entry[] => {
    if (word.length < 2 || isKnown(word) || taken.has(word))
      return []
    taken.add(word)
    return [[word, [{ kind: 'sight', sight }]]]
  })
  const spoken = places.map((sight) => {
    const name = sight.name.startsWith(shortName(city)) ? sight.name.slice(shortName(city).length) : sight.name
    return { sight, words: [name, name.replace(ending, ''), ...called.get(sight)?.there ?? []].filter(word => !isCommon(word)) }
  })
  const each = (variants: (word: string, sight: Sight) => string[]) => spoken.flatMap(({ sight, words }) => [sight.name, ...words].flatMap(word => variants(word, sight).map((other): [string, Sight] => [other, sight])))
  // 南京小吃街 is no other name for 南京路 in 上海.
  const isElsewhere = (word: string) => names.has(word) || names.get(word.slice(0, 2))?.some(one => one.kind === 'city' && one.city !== city)
  const own = entries(each(word => [word]))
  const others = entries([
    ...soleOfKind(places),
    ...places.flatMap(sight => museumNames(sight.name, city).flatMap(word => [word, ...inLatin(word)]).map((word): [string, Sight] => [word, sight])),
    ...each((word, sight) => otherEndings(word, sight.name)).filter(([word]) => !isElsewhere(word)),
    ...each(inLatin),
  ])
  const within = entries(places.flatMap(sight => (called.get(sight)?.within ?? []).map((word): [string, Sight] => [word, sight])))
  return { own, others, within }
})
