import type { City } from '@contract/records/city'
import type { Entry, Named } from './dictionary'
import { cityOf, openCities, shortName } from '../../services/gazetteer/cities'
import { wordsFor } from '../../services/gazetteer/tables'
import { remembering } from '../maps'
import { numeral } from '../numbers'
import { counties, names, ownNames, wordTowns } from './dictionary'
import { endsOthers } from './kinds'
import { Lookup } from './lookup'
import { Misspelt } from './misspelt'
import { namesThere } from './there'

export { longings, towns } from './dictionary'
export type { Entry, Named } from './dictionary'

export interface Mention {
  /** The word as the text has it. */
  word: string
  start: number
  end: number
  /** More than one where several places share the name. */
  named: Named[]
}

const everywhere = new Lookup(names)

/** Cities whose names are words of other meanings more often than not. */
const doubtful = new Set(wordsFor('doubtful'))
const endsName = /^(?:[市县\u2061\s\d，。、,.!！?？玩游旅和与跟及+看赏吃喝爬泡拍逛住待呆赶骑咋哪]|[一二两三四五六七八九十几][天日晚]|周边|附近|攻略|行程|自驾|怎么|有[什啥哪]|$)/
const isForDays = new RegExp(`^\\s*(?:[玩待住]?\\s*${numeral}\\s*[天日晚]|旅[游行]|攻略|自由行|周边游)`)
/** 去日照带娃, but neither 去中山路 nor 看到朝阳. */
const isAim = (before: string, after: string) => /去$|(?<![看见遇感受等])到$/.test(before) && !/^[公路陵大广区街湖门桥站楼城台塔山之号东南西北]/.test(after)
const begins = /(?:^|[^\u4E00-\u9FA5]|[去到往回来在玩逛和跟与从])$/

/** With the next letter, the last one of a name can be a word of its own: 书院|门票, 南京|路线. */
const joint = /^(?:门票|路[线过途程]|海[鲜浪边风岛滩]|园林|关于|山东|湖[南北]|里面)/
/** 洱海边 is the shore of that one. */
const lakes = /[洱刹素邛]海$/
const opensName = /(?:^|[^\u4E00-\u9FA5]|[去到逛看在进登爬上过的了和从是坐回约下午晚就成换天日一二三四五六先后再与跟对被把连给走骑住选挑奔完着道说吃]|[那这][个座家])$/

/** 我带娃城墙上骑车, 他要城墙骑车, 睡醒城墙骑车 */
const someone = /[娃们爸妈我你他她要想醒起来带陪]$/

/** Whether the word stands in the text on its own, and for what it names. */
function stands(text: string, start: number, end: number, isAfterName: boolean): boolean {
  const word = text.slice(start, end)
  if (joint.test(text.slice(end - 1, end + 3)) && !lakes.test(word))
    return false
  const before = text.slice(Math.max(start - 2, 0), start)
  if (endsOthers(word) && !isAfterName && !opensName.test(before) && !someone.test(before))
    return false
  const after = text.slice(end, end + 4)
  if (wordTowns.has(word))
    return (isAfterName || begins.test(before)) && isForDays.test(after)
  if (counties.has(word))
    return (isAfterName || begins.test(before)) && endsName.test(after)
  // 张家界凤凰长沙: between other cities it is one, too.
  return !doubtful.has(word) || endsName.test(after) || isAim(before, after) || everywhere.at(text, end).some(({ named }) => named.some(({ kind }) => kind === 'city' || kind === 'town'))
}

/** How places are written by somebody who needn't say which city he is in. */
export interface LocalNames {
  lookups: readonly Lookup[]
  misspelt: readonly Misspelt[]
  /** Names of two letters: with one of them wrong, they must stand as names do. */
  short: readonly Misspelt[]
  isPicture: boolean
}

const countiesIn = remembering((province: string) => new Lookup([...counties].flatMap(([word, sight]): Entry[] => !province || cityOf(sight.city_code).province === province ? [[word, [{ kind: 'sight', sight }]]] : [])))

/** The small counties of these provinces, or of all: elsewhere they are words of other meanings. */
export const countiesOf = (provinces: readonly string[]): Lookup[] => (provinces.length ? [...new Set(provinces)] : ['']).map(countiesIn)

const namesOf = remembering((city: City) => {
  const { own, others } = namesThere(city)
  const known = [...ownNames.get(city.code) ?? [], ...own]
  return {
    lookup: new Lookup([...own, ...others]),
    // 8点熊猫基地 has 熊猫基地 as it is written, and no 大熊猫基地.
    misspelt: new Misspelt(known.filter(([word]) => word.length > 2 && !/站$|机场$/.test(word) && !known.some(([other]) => other === word.slice(1)))),
    // 上的 is neither 上迪 nor 上博.
    short: new Misspelt(known.filter(([word, all]) => word.length === 2 && all.some(one => one.kind === 'sight' && one.sight.name.includes(word)))),
  }
})

/** `text` is the whole one: what stands in a place that it names itself is no name for that place. */
export function localNames(cities: readonly City[], { more = [], isPicture = false, text = '' }: { more?: readonly Entry[], isPicture?: boolean, text?: string } = {}): LocalNames {
  const own = cities.map(namesOf)
  const local = { lookups: [new Lookup(more), ...own.map(({ lookup }) => lookup)], misspelt: own.map(({ misspelt }) => misspelt), short: own.map(({ short }) => short), isPicture }
  const told = new Set(findNames(text, ['sight'], { ...local, misspelt: [], short: [] }).flatMap(({ named }) => named.flatMap(one => one.kind === 'sight' ? [one.sight] : [])))
  const within = cities.flatMap(city => namesThere(city).within).filter(([, [one]]) => one?.kind === 'sight' && !told.has(one.sight))
  return { ...local, lookups: [...local.lookups, new Lookup(within)] }
}

const words = new Intl.Segmenter('zh', { granularity: 'word' })
const first = <One, Found>(all: readonly One[], find: (one: One) => Found | undefined) => all.reduce<Found | undefined>((found, one) => found ?? find(one), undefined)

/** Everything in the text that has a name, from its beginning to its end. */
export function findNames(given: string, kinds: readonly Named['kind'][], local?: LocalNames): Mention[] {
  const text = given.toLowerCase()
  const lookups = [...local?.lookups ?? [], everywhere]
  /** The end of the longest name that stands there, and what it names: in 福州, 西湖 is the lake of that city before it is another one. */
  const nameAt = (start: number, isAfterName = false) => {
    const found = lookups.flatMap(lookup => lookup.at(text, start).find(({ end }) => stands(text, start, end, isAfterName)) ?? [])
    const end = Math.max(start, ...found.map(({ end }) => end))
    return { end, named: found.flatMap(one => one.end === end ? one.named : []) }
  }
  /** 晚上海上世界 is no way to 上海, and 成都和乐山 leads to 乐山, though 和乐 is a dish. */
  const isCrossed = (start: number, end: number, named: readonly Named[]) => Array.from({ length: Math.max(end - start - 1, 0) }, (_, i) => start + i + 1).some((at) => {
    const other = nameAt(at)
    const isCity = named.some(({ kind }) => kind === 'dish') && other.named.some(({ kind }) => kind === 'city')
    return other.end - at > end - start - (isCity ? 1 : 0)
  })
  /** 虎邱 and 留圆, where names begin: not an ordinary word, 洞里, nor a number, 两大. */
  const shortAt = (start: number) => {
    const written = text.slice(start, start + 2)
    const found = opensName.test(text.slice(Math.max(start - 1, 0), start)) ? first(local!.short, short => short.find(text, start)) : undefined
    return found && !/[里外上下边中把]$|[一二两三四五六七八九十\d]/.test(written) && [...words.segment(written)].length > 1 && nameAt(start + 1).end === start + 1 ? found : undefined
  }

  const found: Mention[] = []
  for (let start = 0; start < text.length; start++) {
    const last = found.at(-1)
    const { end, named } = nameAt(start, last?.end === start && last.named.some(({ kind }) => kind === 'city' || kind === 'region'))
    if (isCrossed(start, end, named))
      continue
    const exact = named.filter(({ kind }) => kinds.includes(kind))
    // 天坛公圆 is 天坛公园 before it is 天坛 and two letters.
    const nearly = local && (first(local.misspelt, misspelt => misspelt.find(text, start, end - start, local.isPicture)) ?? (end > start ? undefined : shortAt(start)))
    const isSame = nearly?.[1].some(one => one.kind === 'sight' && exact.some(other => other.kind === 'sight' && other.sight === one.sight))
    const [word, meant] = nearly && (isSame || !exact.length) ? nearly : ['', exact]
    const until = Math.max(end, start + word.length)
    if (meant.length)
      found.push({ word: given.slice(start, until), start, end: until, named: meant })
    start = Math.max(start, until - 1)
  }
  return found
}

const misspeltCities = new Misspelt(openCities.map((city): Entry => [shortName(city), [{ kind: 'city', city }]]))

/** Each word that is found keeps a copy of the text it stands in, so a long one is cut first, between sentences if it has any. */
const pieces = /.{1,499}[。！？!?\n]|.{1,500}/gsu

/** Cities with a wrong letter, such as 夏门, for texts that name none. What is an ordinary word stays one. */
export function findMisspeltCities(text: string): Mention[] {
  const breaks = new Set([text.length])
  for (const { 0: piece, index: start } of text.matchAll(pieces)) {
    for (const { index } of words.segment(piece))
      breaks.add(start + index)
  }
  return Array.from({ length: text.length }, (_, start) => start).flatMap((start) => {
    const [word, named] = breaks.has(start) ? misspeltCities.find(text, start) ?? [] : []
    const end = start + (word?.length ?? 0)
    const isOneWord = !Array.from({ length: end - start - 1 }, (_, i) => start + i + 1).some(at => breaks.has(at))
    return word && named && breaks.has(end) && !isOneWord && endsName.test(text.slice(end, end + 4)) ? [{ word: text.slice(start, end), start, end, named }] : []
  })
}
