import type { City } from '@contract/records/city'
import type { Dish, Sight } from '../../services/gazetteer/tables'
import type { LocalNames, Mention, Named } from '../names'
import { shortName } from '../../services/gazetteer/cities'
import { isStruck, isSure } from '../changes'
import { findNames, longings } from '../names'
import { rolesIn, sayings, storySayings } from '../roles'
import { splitOutside } from './brackets'
import { readPrice, readTime } from './facts'
import { lead, remark, saysMuch, trail } from './remark'

export type NoteEntry
  = | NotedPlace
    | { kind: 'dish', dish: Dish }
    /** A stop or a warning of its own is no part of what was said before. */
    | { kind: 'text', text: string, isOwn?: boolean }

export interface NotedPlace {
  kind: 'place'
  sight: Sight
  /** The name as the text has it. */
  word: string
  /** What the text says of it. */
  note: string
  /** Minutes of the day. */
  time?: number
  /** Yuan. */
  price?: number
}

/** Of places that share a name, the one in the city that the text is about most. */
function choose({ named }: Mention, cities: readonly City[]): Named {
  const codeOf = (one: Named) => one.kind === 'sight' ? one.sight.city_code : one.kind === 'dish' ? one.dish.city_code : ''
  const rank = (one: Named) => {
    const at = cities.findIndex(city => city.code === codeOf(one))
    return at < 0 ? cities.length : at
  }
  return named.toSorted((a, b) => rank(a) - rank(b))[0]!
}

/** Where one time stands before its place, the next one does so too: 9:00 西湖 10:30 灵隐寺. */
const nextTime = /(?:[早晚]上|[上中下]午|傍晚)?\d{1,2}(?:[:：]\d{2}|点半?) *$/

/** Stops between arrows that have no name here: 解放碑→八一好吃街→洪崖洞. */
const arrow = /(?<=[\u4E00-\u9FA5）])[·•・](?=[\u4E00-\u9FA5]|$)|[→➡➔⇒⬇↓>＞＋+]|(?<=[\u4E00-\u9FA5）)] ?)[-—–~]+(?= ?[\u4E00-\u9FA5])|(?<=(?:^|[\u4E00-\u9FA5）)]) ?)(?<!\d[元块])[/｜|](?= ?[\u4E00-\u9FA5\d])/g

/** What stands between two places, by the stops in it; a list goes on with 、 right after a place. */
function stopsIn(text: string): string[] {
  return splitOutside(text, /^\s*、/.test(text) ? /、/g : arrow)
}

/** Time of the day, and the verbs that stand with every dish. */
const served = /[早晚]上|[上中下]午|[早午晚]餐|[早午晚]饭|夜宵|宵夜|[吃喝点来买尝]+[了个碗份根点杯]?|必[吃点]|[一两]?[碗份根杯]|[¥￥]?\d+(?:[元块]|r(?:mb)?)?|[^\u4E00-\u9FA5A-Z]/gi

/** 到丽江 alone is no remark on a place there, nor is 丽江两天. */
function saysMore(note: string, cities: readonly City[]): boolean {
  return saysMuch(cities.reduce((left, city) => left.replaceAll(shortName(city), ''), note).replace(/^[在到去来]+|^(?:[一二两三四五六七八九\d]+天|[二两三四五六七八九\d]+日)(?=\P{L}*$)/u, ''))
}

/** Where one lives for some days, or on a mountain, sleeping is the visit. */
const isLivedIn = ({ label, name }: Sight) => ['古镇', '海滩'].includes(label) || /(?:老街|[岛屿顶山])$/.test(name)

/** Whether the trip can have been at a place that the text seems to name. */
type IsThere = (sight: Sight, word: string) => boolean

/** How likely somebody went to a place of the line, by the whole text. */
export type Likely = (line: string, place: Mention) => number

/** Which of the names are stops: not what was missed, compared or only slept beside. */
function stopsAmong(line: string, all: readonly Mention[], cities: readonly City[], likely: Likely, isThere: IsThere): Mention[] {
  const roles = rolesIn(line, all, [...sayings, ...storySayings], place => likely(line, place))
  all.filter(mention => isSure(line, mention)).forEach(mention => roles.delete(mention))
  const meant = new Map(all.map((mention) => {
    const named = choose(mention, cities)
    return [mention, named.kind === 'sight' ? named.sight : named] as const
  }))
  const nameOf = (mention: Mention) => {
    const place = meant.get(mention)!
    return 'label' in place ? place.name : ''
  }
  // 黄崖关，人少的长城: the kind of a place that was just named is that place.
  all.forEach((mention, i) => {
    const known = all.slice(0, i).findLast(other => nameOf(other).endsWith(mention.word) && other.word !== mention.word)
    if (known)
      meant.set(mention, meant.get(known)!)
  })
  // 长城别纠结：八达岭人挤人，我们去的慕田峪: the last word counts.
  const missed = [...roles].flatMap(([mention, role]) => role === 'missed' ? [mention] : [])
  const isMissed = (mention: Mention) => missed.some(other => other.start >= mention.start && meant.get(other) === meant.get(mention) && nameOf(other).includes(other.word))
  const isStop = (mention: Mention) => {
    const place = meant.get(mention)!
    return !roles.has(mention) || (roles.get(mention) === 'slept' && 'label' in place && isLivedIn(place))
  }
  const isNear = (place: Sight | Named, { word }: Mention) => !('label' in place) || isThere(place, word)
  const stops = all.filter(mention => isNear(meant.get(mention)!, mention) && isStop(mention) && !isMissed(mention))
  // 天安门看升旗 is one place and what one does there.
  const firsts = new Map(stops.toReversed().map(mention => [meant.get(mention), mention]))
  return stops.filter(mention => firsts.get(meant.get(mention)) === mention)
}

/** 熊猫（早7点）, 就看了个熊猫: a stop that is called by what there is to see. */
function longedFor(text: string, cities: readonly City[]): NotedPlace | undefined {
  const words = (text.match(/[\u4E00-\u9FA5]+/g) ?? []).map(word => word.replace(/^[就只去来看了个]+/, ''))
  const [entry] = longings.flatMap(([word, [named]]) => words.includes(word) && named?.kind === 'sight' && cities.some(({ code }) => code === named.sight.city_code) ? [{ word, sight: named.sight }] : [])
  return entry && { kind: 'place', ...entry, note: trail(text) }
}

/** A stop of its own, whether it has a name here or none. */
const ownStop = (text: string, cities: readonly City[]): NoteEntry => longedFor(text, cities) ?? { kind: 'text', text, isOwn: true }

/** A sentence as its stops and dishes, each with what is said of it. */
export function readLine(line: string, cities: readonly City[], local: LocalNames, likely: Likely, isThere: IsThere = () => true): NoteEntry[] {
  const all = findNames(line, ['sight', 'dish'], local)
  const mentions = stopsAmong(line, all, cities, likely, isThere)
  if (!mentions.length)
    return stopsIn(line).some(saysMuch) ? ownStops(line, all.length > 0 || isStruck(line), cities) : [{ kind: 'text', text: line }]
  const entries: NoteEntry[] = []
  const [first, ...between] = stopsIn(line.slice(0, mentions[0]!.start)).reverse()
  let before = first!
  entries.push(...between.reverse().filter(saysMuch).map(text => ownStop(text.trim(), cities)))
  for (const [i, mention] of mentions.entries()) {
    const isLast = i === mentions.length - 1
    const parts = stopsIn(line.slice(mention.end, mentions[i + 1]?.start))
    const others = parts.slice(1, isLast ? undefined : -1).filter(saysMuch)
    const between = parts.length > 1 ? parts[0]! : parts.join('')
    // A new sentence before the next place speaks of that one, but for what stands in brackets.
    const aside = between.match(/^\s*[（(][^）)]*(?=[）)])/)?.[0].length ?? -1
    const sentence = isLast || parts.length > 1 ? between.length : Math.max(aside, ...[...'，；;,、！!\u0020'].map(sign => between.lastIndexOf(sign))) + 1
    const time = readTime(before)
    const ownTime = time !== undefined && !isLast ? between.search(nextTime) : -1
    const cut = ownTime < 0 ? sentence : Math.min(sentence, ownTime)
    const after = between.slice(0, cut)
    const named = choose(mention, cities)
    if (named.kind === 'dish') {
      const price = readPrice(after)
      entries.push({ kind: 'dish', dish: price === undefined ? named.dish : { ...named.dish, price } })
      // Prices and portions stay as they were written, too, 15一碗, and what makes it another dish: 肥肠粉.
      if (saysMuch(trail(after)) || lead(before).replace(served, ''))
        entries.push({ kind: 'text', text: trail(`${lead(before)}${mention.word}${after}`) })
    }
    else if (named.kind === 'sight') {
      const note = remark(before, mention.word, after, named.sight.name)
      entries.push({ kind: 'place', sight: named.sight, word: mention.word, note: saysMore(note, cities) ? note : '', time: time ?? readTime(after), price: readPrice(after) })
    }
    entries.push(...others.map(text => ownStop(trail(text), cities)))
    before = parts.length > 1 ? parts.at(-1)! : between.slice(cut)
  }
  return entries
}

function ownStops(line: string, isOwn: boolean, cities: readonly City[]): NoteEntry[] {
  const stops = stopsIn(line).filter(saysMuch)
  return stops.length > 1 ? stops.map(text => ownStop(text.trim(), cities)) : [longedFor(line, cities) ?? { kind: 'text', text: line, isOwn }]
}
