import type { City } from '@contract/records/city'
import type { Dish, Sight } from '../../services/gazetteer/tables'
import type { Entry, LocalNames, Mention, Named } from '../names'
import { cityOf } from '../../services/gazetteer/cities'
import { findNames, localNames } from '../names'
import { opensDay, splitDays } from './days'
import { readPrice, readTime } from './facts'

export type NoteEntry
  = | NotedPlace
    | { kind: 'dish', dish: Dish }
    | { kind: 'text', text: string }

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

export interface TravelNote {
  title: string
  /** One list without a day of its own when the text names no days. */
  days: NoteEntry[][]
  hasDays: boolean
  cities: City[]
}

/** Such as #厦门旅游 #攻略. */
const isTags = (line: string) => line.split(/\s+/).every(word => word.startsWith('#'))

/** Guessing at wrong letters takes its time. */
const LONG = 10_000

/** Finds the places and dishes of a travel note, day by day, with what is said of them. Nothing of the text gets lost. Names that aren't on record can be given. */
export function readNote(given: string, more: readonly Entry[] = []): TravelNote {
  const text = joinLetters(given)
  const cities = citiesOf(text).slice(0, 4)
  const first = (text.split('\n').find(line => line.trim()) ?? '').replace(/^[^\u4E00-\u9FA5A-Z\d]+/i, '').replace(/#\S*/g, '').trim()
  // A headline is short and says one thing.
  const title = first.length <= 20 && !/[，。；：:、]/.test(first) && !opensDay(first) ? first : ''
  const sections = splitDays(text)
  const local = localNames(cities)
  const names = { short: [...more, ...local.short], long: text.length < LONG ? local.long : [] }
  const hasDays = sections.some(section => section.day > 0)
  const isTold = (line: string) => !isTags(line) && !(title && line.includes(title))
  const opening = hasDays ? sections.filter(({ day }) => day === 0).flatMap(({ lines }) => lines).filter(isTold).join('\n') : ''
  const days = sections.filter(section => !hasDays || section.day > 0).sort((a, b) => a.day - b.day).map(({ lines }) => merge(lines.filter(line => !isTags(line)).flatMap(line => readLine(line, cities, names))))
  // What is said before the first day goes for the whole trip.
  if (opening)
    days[0]!.unshift({ kind: 'text', text: opening })
  return { title, hasDays, cities, days }
}

/** Text that was read from a picture has blanks between its letters: 厦 门 大 学. */
function joinLetters(text: string): string {
  return text.replace(/\u200B|\uFE0F/g, '')
    .replace(/(?<=(?:^|[^\u4E00-\u9FA5])[\u4E00-\u9FA5]) (?=[\u4E00-\u9FA5])|(?<=[\u4E00-\u9FA5]) (?=[\u4E00-\u9FA5](?:[^\u4E00-\u9FA5]|$))/g, '')
}

/** The cities that the text is about: those it names, then those where most of its places are. */
function citiesOf(text: string): City[] {
  const votes = new Map<string, number>()
  const vote = (code: string, weight: number) => votes.set(code, (votes.get(code) ?? 0) + weight)
  for (const { named } of findNames(text, ['city', 'town', 'sight'])) {
    for (const one of named) {
      if (one.kind === 'sight')
        vote(one.sight.city_code, 1 / named.length)
      else if (one.kind === 'city' || one.kind === 'town')
        vote(one.city.code, 3)
    }
  }
  return [...votes].sort(([, a], [, b]) => b - a).map(([code]) => cityOf(code))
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

/** Between places, people draw arrows and say and, then, to. */
const headLinks = /^(?:[^\u4E00-\u9FA5A-Z\d（(【《“"#¥￥⚠]|然后|接着|再去|再到|和)+/i
const tailLinks = /(?:[\s\-—–~→➡⬇>＞+、，,·|｜/&]|然后|接着|再去|再到|[再和到去逛在]|前往|打卡)+$/
/** What is said before a place, and after it. */
const lead = (text: string) => text.replace(headLinks, '').replace(tailLinks, '').trim()
const trail = (text: string) => text.replace(headLinks, '').replace(/[\s\-—–~→➡⬇>＞+、，,·|｜/&]+$/, '').trim()

/** Where one sleeps is no place to see. */
const sleeps = /(?:住|酒店|民宿|宾馆|客栈)[^，。,；;]{0,4}$/
const isBed = (line: string, start: number) => sleeps.test(line.slice(Math.max(0, start - 6), start))

/** Where one time stands before its place, the next one does so too: 9:00 西湖 10:30 灵隐寺. */
const nextTime = /(?:[早晚]上|[上中下]午|傍晚)?\d{1,2}(?:[:：]\d{2}|点半?) *$/

function readLine(line: string, cities: readonly City[], local: LocalNames): NoteEntry[] {
  const mentions = findNames(line, ['sight', 'dish'], local).filter(({ start }) => !isBed(line, start))
  if (!mentions.length)
    return [{ kind: 'text', text: line }]
  const entries: NoteEntry[] = []
  let before = line.slice(0, mentions[0]!.start)
  for (const [i, mention] of mentions.entries()) {
    const between = line.slice(mention.end, mentions[i + 1]?.start)
    // A new sentence before the next place speaks of that one.
    const sentence = mentions[i + 1] ? Math.max(...[...'，。；;,！!\u0020'].map(sign => between.lastIndexOf(sign))) + 1 : between.length
    const time = readTime(before)
    const ownTime = time !== undefined && mentions[i + 1] ? between.search(nextTime) : -1
    const cut = ownTime < 0 ? sentence : Math.min(sentence, ownTime)
    const after = between.slice(0, cut)
    const named = choose(mention, cities)
    if (named.kind === 'dish') {
      entries.push({ kind: 'dish', dish: named.dish })
    }
    else if (named.kind === 'sight') {
      const said = [lead(before), trail(after)].filter(part => /[\u4E00-\u9FA5A-Z\d]{2}/i.test(part) && !/[:：]$/.test(part))
      entries.push({ kind: 'place', sight: named.sight, word: mention.word, note: said.join('，'), time: time ?? readTime(after), price: readPrice(after) })
    }
    before = between.slice(cut)
  }
  return entries
}

/** A place is visited once a day; lines without one tell more of the place before. */
function merge(entries: readonly NoteEntry[]): NoteEntry[] {
  const merged: NoteEntry[] = []
  const add = (place: NotedPlace, note: string) => { place.note += place.note && note ? `\n${note}` : note }
  for (const entry of entries) {
    const last = merged.at(-1)
    if (entry.kind === 'place') {
      const known = merged.find(one => one.kind === 'place' && one.sight === entry.sight) as NotedPlace | undefined
      if (known)
        add(known, entry.note)
      else
        merged.push({ ...entry })
    }
    else if (entry.kind === 'text' && last?.kind === 'place') {
      add(last, entry.text)
    }
    else if (entry.kind === 'text' && last?.kind === 'text') {
      last.text += `\n${entry.text}`
    }
    else if (entry.kind !== 'dish' || !merged.some(one => one.kind === 'dish' && one.dish === entry.dish)) {
      merged.push({ ...entry })
    }
  }
  return merged
}
