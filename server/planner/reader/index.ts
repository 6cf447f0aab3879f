import type { City } from '@contract/records/city'
import type { Sight } from '../../services/gazetteer/tables'
import type { Entry, Mention } from '../names'
import type { NotedPlace, NoteEntry } from './line'
import type { Section } from './marked'
import { distance } from '@contract/records/point'
import { cityOf } from '../../services/gazetteer/cities'
import { stationLabels } from '../../services/labels'
import { remembering } from '../maps'
import { findMisspeltCities, findNames, localNames } from '../names'
import { readDays } from '../wish/days'
import { apart } from './apart'
import { asWritten } from './asWritten'
import { outside, splitOutside } from './brackets'
import { clean } from './clean'
import { cutRecap, splitDays, titleOf } from './days'
import { readLine } from './line'
import { idles } from './marks'
import { refusedPlaces } from './refused'
import { trail } from './remark'
import { MOST, spread } from './spread'
import { tellsStays } from './stays'
import { isStruck, strike, withoutStrokes } from './strokes'
import { withoutTable } from './tables'

export interface TravelNote {
  title: string
  /** One list without a day of its own when the text names no days. */
  days: NoteEntry[][]
  hasDays: boolean
  cities: City[]
}

/** 三天, and not a weekend that only a remark speaks of. */
const tellsLength = /[两二三四五六七八九\d]\s*(?:个?整?天|[日晚夜]|days)/i

/** Such as #厦门旅游 #攻略. */
const isTags = (line: string) => line.split(/\s+/).every(word => word.startsWith('#'))

const citiesNamed = ({ named }: Mention) => named.flatMap(one => one.kind === 'city' || one.kind === 'town' ? [one.city] : [])

/** Farther from every city that the text names, a place that isn't famous only shares its name with one there. */
const FAR = 300_000
const FAMOUS = 90
const isThere = (sight: Sight, word: string, told: readonly City[]) => !told.length || (sight.hot >= FAMOUS && word.length > 2) || told.some(city => distance(city, sight) < FAR)

const sentencesOf = (line: string) => splitOutside(line, /(?<=[。！!；;～])(?=[^。！!；;～）)」”])/g)

const asText = (lines: readonly string[]): NoteEntry[] => lines.length ? [{ kind: 'text', text: lines.join('\n'), isOwn: true }] : []

/**
 * Finds the places and dishes of a travel note, day by day, with what is said of them. Nothing of the text gets lost.
 * First the places are struck out where nobody went, then the lines are split into days (`days.ts`), and at last each line is read (`line.ts`).
 * Names that aren't on record can be given.
 */
export function readNote(given: string, more: readonly Entry[] = []): TravelNote {
  const { text, written, isPicture } = clean(given)
  return asWritten(readText(withoutTable(text), more, isPicture), text, written)
}

function readText(given: string, more: readonly Entry[], isPicture: boolean): TravelNote {
  const cities = citiesOf(given).slice(0, 4)
  const local = localNames(cities, { more, isPicture, text: given })
  const mentions = findNames(given, ['city', 'town', 'region', 'sight', 'stranger'], local)
  const refused = refusedPlaces(given, mentions)
  const text = strike(given, refused)
  const around = citiesAround(mentions.filter(mention => !refused.includes(mention)))
  /** Where one is by now: 古城 means that of the city that was named last. */
  let here: City[] = []
  const read = (lines: readonly string[]) => merge(lines.filter(line => line.trim() && !isTags(line)).flatMap(sentencesOf).flatMap((line) => {
    const named = findNames(line, ['city', 'town']).flatMap(citiesNamed)
    here = named.length ? named.reverse() : here
    const entries = readLine(line, [...here, ...cities], local, (sight, word) => isThere(sight, word, around))
    // A name that is struck out tells where one is, too: 平遥1天.
    const struck = isStruck(line) ? findNames(withoutStrokes(line), ['sight'], local).flatMap(({ named: [one, other] }) => one?.kind === 'sight' && !other ? [one.sight] : []) : []
    const last = entries.findLast(entry => entry.kind === 'place')?.sight ?? struck.at(-1)
    here = named.length || !last ? here : [cityOf(last.city_code), ...here.slice(0, 3)]
    return entries
  }))
  // Each day that may begin asks the same of all that stands before it.
  const stopsOf = remembering((sentence: string) => readLine(sentence, cities, local).flatMap(entry => entry.kind === 'place' && !stationLabels.includes(entry.sight.label) ? [entry.sight] : []))
  const stopsIn = remembering((text: string) => sentencesOf(text).flatMap(stopsOf))
  const hasStops = (text: string) => stopsIn(text).length > 0

  const title = titleOf(text, hasStops)
  const lines = text.split('\n')
  const told = lines.filter((line, i) => !isTags(line) && !(title && !tellsStays(title) && i === lines.findIndex(line => line.includes(title))))
  const count = readDays(text)
  const [opening, ...marked] = splitDays(told, stopsIn, local)
  const note = { title, cities }
  if (marked.length)
    return { ...note, hasDays: true, days: byDay(opening!, marked, read, stopsIn) }
  const isTold = count !== undefined && count > 1 && tellsLength.test(outside(text))
  const groups = count ? apart({ ...opening!, day: 1, count }, text => isTold && hasStops(text)) : []
  if (groups.length > 1)
    return { ...note, hasDays: true, days: groups.map(({ lines }) => read(lines)) }
  const entries = read(lines)
  const places = entries.filter(({ kind }) => kind === 'place').length
  const isSpread = isTold && places >= count && places <= MOST
  return { ...note, hasDays: isSpread, days: isSpread ? spread(entries, count) : [entries] }
}

/** D2 黄山: where a day has no other stop, the name of a city is that of the mountain by which it is called. */
function withNamesake(entries: NoteEntry[]): NoteEntry[] {
  if (entries.some(({ kind }) => kind === 'place'))
    return entries
  return entries.map((entry) => {
    const text = entry.kind === 'text' && !idles.test(entry.text) ? entry.text : ''
    const [city] = findNames(text, ['city'])
    if (!city || !/^[去爬上登游玩]*$/.test(text.slice(0, city.start)))
      return entry
    const [one] = ['风景区', '国家森林公园'].flatMap(kind => findNames(`${city.word}${kind}`, ['sight'])).filter(({ start }) => !start).flatMap(({ named }) => named)
    return one?.kind === 'sight' ? { kind: 'place', sight: one.sight, word: city.word, note: trail(text.slice(city.end)) } : entry
  })
}

/** The entries of each day; what is said before the first and after the last one goes for the whole trip. */
function byDay(opening: Section, marked: readonly Section[], read: (lines: readonly string[]) => NoteEntry[], stopsIn: (text: string) => Sight[]): NoteEntry[][] {
  const isDay = (lines: readonly string[]) => lines.some(line => stopsIn(line).length > 0 || idles.test(line))
  // The first day often has no heading. Of others that are missing, nothing is told: 分手后第8天.
  const untold = Math.min(...marked.map(({ day }) => day)) - 1
  const isFirstDay = untold > 0 && untold <= 3 && opening.lines.length > 0 && (untold < 2 || isDay(opening.lines))
  const sections = (isFirstDay ? [{ ...opening, day: 1, count: untold }, ...marked] : marked).toSorted((a, b) => a.day - b.day)
  // 奶奶想看天安门。第一天就只做这一件事: what the first day is about can stand before it.
  const isAbout = !isFirstDay && !isDay(sections[0]!.lines) && isDay(opening.lines)
  const cut = sections.map(({ lines }, i) => cutRecap(i || !isAbout ? lines : [...opening.lines, ...lines]))
  const days = sections.flatMap(({ date, count }, i) => {
    const [first, ...others] = spread(withNamesake(read(cut[i]![0])), count)
    return [[...asText(date ? [date] : []), ...first!], ...others]
  })
  if (!isFirstDay && !isAbout)
    days[0]!.unshift(...asText(opening.lines))
  days.at(-1)!.push(...asText(cut.flatMap(([, recap]) => recap)))
  return days
}

/** Where the trip can be: in the cities that are named, near famous places that aren't on record, and where several of its places are. */
function citiesAround(mentions: readonly Mention[]): City[] {
  const named = mentions.flatMap(mention => [...citiesNamed(mention), ...mention.named.flatMap(one => one.kind === 'region' ? one.cities : one.kind === 'stranger' && one.near ? [one.near] : [])])
  const codes = mentions.flatMap(({ named: [one] }) => one?.kind === 'sight' ? [one.sight.city_code] : [])
  const several = [...new Set(codes)].filter(code => codes.filter(other => other === code).length > 1)
  return named.length ? [...new Set([...named, ...several.map(cityOf)])] : []
}

/** The cities that the text is about: those it names, then those where most of its places are. */
function citiesOf(text: string): City[] {
  const votes = new Map<string, number>()
  const vote = (code: string, weight: number) => votes.set(code, (votes.get(code) ?? 0) + weight)
  const found = findNames(text, ['city', 'town', 'sight'])
  const isNamed = found.some(({ named }) => named.some(({ kind }) => kind !== 'sight'))
  for (const { named } of isNamed ? found : [...found, ...findMisspeltCities(text)]) {
    for (const one of named) {
      if (one.kind === 'sight')
        vote(one.sight.city_code, 1 / named.length)
      else if (one.kind === 'city' || one.kind === 'town')
        vote(one.city.code, 3)
    }
  }
  // 欢乐谷 stands in two cities: once another one is certain, it speaks for neither.
  const isCertain = [...votes.values()].some(weight => weight >= 1)
  return [...votes].filter(([, weight]) => !isCertain || weight >= 1).sort(([, a], [, b]) => b - a).map(([code]) => cityOf(code))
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
    else if (entry.kind === 'text' && !entry.isOwn && last?.kind === 'place') {
      add(last, entry.text)
    }
    else if (entry.kind === 'text' && !entry.isOwn && last?.kind === 'text') {
      last.text += `\n${entry.text}`
    }
    else if (entry.kind !== 'dish' || !merged.some(one => one.kind === 'dish' && one.dish.id === entry.dish.id)) {
      merged.push({ ...entry })
    }
  }
  return merged
}
