import type { City } from '@contract/records/city'
import type { Entry, Named } from './dictionary'
import { openCities, shortName } from '../../services/gazetteer/cities'
import { names } from './dictionary'
import { endsOthers } from './kinds'
import { endOf, isInWord } from './latin'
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

/** By their first letter, the longest first: 南京路 is a street in 上海 before 南京 is a city. */
type Index = Map<string, Entry[]>

function indexOf(entries: Iterable<Entry>): Index {
  const all = new Map<string, Named[]>()
  for (const [name, named] of entries)
    all.set(name.toLowerCase(), [...all.get(name.toLowerCase()) ?? [], ...named])
  const index: Index = new Map()
  for (const entry of [...all].sort(([a], [b]) => b.length - a.length))
    index.set(entry[0][0]!, [...index.get(entry[0][0]!) ?? [], entry])
  return index
}

const everywhere = indexOf(names)

/** Cities whose names are words of other meanings more often than not. */
const doubtful = new Set('中山 普洱 来宾 白银 和田 东方 朝阳 安康 阿里 长治 海东 百色 保山 通化 本溪 三明 黄石 金华 巴中 平凉 文山 铜仁 河源 大庆 日照 东山 凤凰 万宁 文昌 天池'.split(' '))
const endsName = /^(?:[市\u2061\s\d，。、,.!！?？玩游旅]|[一二两三四五六七八九十几][天日晚]|周边|$)/

/** With the next letter, the last one of a name can be a word of its own: 书院|门票, 南京|路线. */
const joint = /^(?:门票|路[线过途程]|海[鲜浪边风岛滩]|园林|关于|山东|湖[南北]|里面)/
/** 洱海边 is the shore of that one. */
const lakes = /[洱刹素邛]海$/
const opensName = /(?:^|[^\u4E00-\u9FA5]|[去到逛看在进登爬上过的了和从是坐回约下午晚就成换天日一二三四五六先后再与跟对被把连给走骑住选挑奔完着道说吃]|[那这][个座家])$/

/** 我带娃城墙上骑车, 他要城墙骑车, 睡醒城墙骑车 */
const someone = /[娃们爸妈我你他她要想醒起来带陪]$/

/** Whether the word stands in the text on its own, and for what it names. */
function stands(text: string, word: string, start: number, isAfterName = false): boolean {
  const after = text.slice(start + word.length, start + word.length + 4)
  if (joint.test(text.slice(start + word.length - 1)) && !lakes.test(word))
    return false
  if (endsOthers(word) && !isAfterName && !opensName.test(text.slice(0, start)) && !someone.test(text.slice(0, start)))
    return false
  return !doubtful.has(word) || endsName.test(after)
}

/** The longest name that stands there, as the text has it. */
function longest(index: Index | undefined, text: string, start: number, isAfterName = false): Entry | undefined {
  if (isInWord(text, start))
    return undefined
  for (const [word, named] of index?.get(text[start]!) ?? []) {
    const end = endOf(word, text, start)
    if (end && stands(text, text.slice(start, end), start, isAfterName))
      return [text.slice(start, end), named]
  }
  return undefined
}

/** How places are written by somebody who needn't say which city he is in. */
export interface LocalNames {
  index: Index
  misspelt?: Misspelt
  /** Names of two letters: with one of them wrong, they must stand as names do. */
  short?: Misspelt
}

/** `text` is the whole one: what stands in a place that it names itself is no name for that place. */
export function localNames(cities: readonly City[], { more = [], isPicture = false, text = '' }: { more?: readonly Entry[], isPicture?: boolean, text?: string } = {}): LocalNames {
  const codes = new Set(cities.map(city => city.code))
  const there = cities.map(namesThere)
  const own = there.flatMap(({ own }) => own)
  const index = indexOf([...more, ...own, ...there.flatMap(({ others }) => others)])
  const told = new Set(findNames(text, ['sight'], { index }).flatMap(({ named }) => named.flatMap(one => one.kind === 'sight' ? [one.sight] : [])))
  const within = there.flatMap(({ within }) => within).filter(([, [one]]) => one?.kind === 'sight' && !told.has(one.sight))
  const known = [...[...names].filter(([, all]) => all.some(one => one.kind === 'sight' && codes.has(one.sight.city_code))), ...own]
  return {
    index: within.length ? indexOf([...more, ...own, ...there.flatMap(({ others }) => others), ...within]) : index,
    misspelt: new Misspelt(known.filter(([word]) => word.length > 2 && !/站$|机场$/.test(word)), isPicture),
    // 上的 is neither 上迪 nor 上博.
    short: new Misspelt(known.filter(([word, all]) => word.length === 2 && all.some(one => one.kind === 'sight' && one.sight.name.includes(word)))),
  }
}

const words = new Intl.Segmenter('zh', { granularity: 'word' })

/** 虎邱 and 留圆, where names begin: not an ordinary word, 洞里, nor 午 and a name. */
function findShort(text: string, start: number, { index, short }: LocalNames): Entry | undefined {
  const found = short?.find(text, start)
  const written = text.slice(start, start + 2)
  const isName = found && opensName.test(text.slice(Math.max(start - 1, 0), start)) && !/[里外上下边中把]$/.test(written) && [...words.segment(written)].length > 1
  return isName && ![everywhere, index].some(index => longest(index, text, start + 1)) ? found : undefined
}

/** Everything in the text that has a name, from its beginning to its end. */
export function findNames(given: string, kinds: readonly Named['kind'][], local?: LocalNames): Mention[] {
  const text = given.toLowerCase()
  const found: Mention[] = []
  for (let start = 0; start < text.length; start++) {
    const isAfterName = found.at(-1)?.end === start && found.at(-1)!.named.some(({ kind }) => kind === 'city')
    const known = longest(everywhere, text, start, isAfterName)
    const near = longest(local?.index, text, start, isAfterName)
    const length = Math.max(known?.[0].length ?? 0, near?.[0].length ?? 0)
    // 晚上海上世界 is no way to 上海.
    if (Array.from({ length: Math.max(length - 1, 0) }, (_, i) => start + i + 1).some(at => [everywhere, local?.index].some(index => (longest(index, text, at)?.[0].length ?? 0) > length)))
      continue
    // In 福州, 西湖 is the lake of that city before it is another one.
    const exact = [near, known].flatMap(entry => entry?.[0].length === length ? entry[1] : []).filter(({ kind }) => kinds.includes(kind))
    // 天坛公圆 is 天坛公园 before it is 天坛 and two letters.
    const nearly = local?.misspelt?.find(text, start, length) ?? (length || !local ? undefined : findShort(text, start, local))
    const isSame = nearly?.[1].some(one => one.kind === 'sight' && exact.some(other => other.kind === 'sight' && other.sight === one.sight))
    const [word, named] = nearly && (isSame || !exact.length) ? nearly : ['', exact]
    const end = start + Math.max(length, word.length)
    if (named.length)
      found.push({ word: given.slice(start, end), start, end, named })
    start = Math.max(start, end - 1)
  }
  return found
}

const misspeltCities = new Misspelt(openCities.map((city): Entry => [shortName(city), [{ kind: 'city', city }]]))

/** The city that is meant by a word which somebody uses for one. */
export function nearlyCity(word: string): City | undefined {
  const [name, named] = misspeltCities.find(word, 0) ?? []
  return name?.length === word.length ? named!.flatMap(one => one.kind === 'city' ? [one.city] : [])[0] : undefined
}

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
    return word && named && breaks.has(end) && !isOneWord ? [{ word: text.slice(start, end), start, end, named }] : []
  })
}
