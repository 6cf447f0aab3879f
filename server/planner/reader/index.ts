import type { City } from '@contract/records/city'
import type { Entry, Mention } from '../names'
import type { Section } from './days'
import type { NotedPlace, NoteEntry } from './line'
import { cityOf } from '../../services/gazetteer/cities'
import { distance } from '../../services/geometry'
import { findNames, localNames } from '../names'
import { clean } from './clean'
import { cutRecap, opensDay, splitDays } from './days'
import { readLine } from './line'

export interface TravelNote {
  title: string
  /** One list without a day of its own when the text names no days. */
  days: NoteEntry[][]
  hasDays: boolean
  cities: City[]
}

/** Such as #厦门旅游 #攻略. */
const isTags = (line: string) => line.split(/\s+/).every(word => word.startsWith('#'))

const citiesNamed = ({ named }: Mention) => named.flatMap(one => one.kind === 'city' || one.kind === 'town' ? [one.city] : [])

/** Farther from every city that the text names, a place that isn't famous only shares its name with one there. */
const FAR = 300_000
const FAMOUS = 88
const isThere = ({ sight }: NotedPlace, told: readonly City[]) => !told.length || sight.hot >= FAMOUS || told.some(city => distance(city, sight) < FAR)

const asWritten = ({ word, note }: NotedPlace): NoteEntry => ({ kind: 'text', text: [word, note].filter(Boolean).join('，'), isOwn: true })

const sentencesOf = (line: string) => line.split(/(?<=[。！!；;～])(?=[^。！!；;～）)」”])/)

/** Finds the places and dishes of a travel note, day by day, with what is said of them. Nothing of the text gets lost. Names that aren't on record can be given. */
export function readNote(given: string, more: readonly Entry[] = []): TravelNote {
  const { text, isPicture } = clean(given)
  const cities = citiesOf(text).slice(0, 4)
  const local = localNames(cities, { more, isPicture })
  const told = [...new Set(findNames(text, ['city', 'town']).flatMap(citiesNamed))]
  const isMeant = (entry: NoteEntry) => entry.kind !== 'place' || isThere(entry, told)
  /** Where one is by now: 古城 means that of the city that was named last. */
  let here: City[] = []
  const read = (lines: readonly string[]) => merge(lines.filter(line => !isTags(line)).flatMap(sentencesOf).flatMap((line) => {
    const named = findNames(line, ['city', 'town']).flatMap(citiesNamed)
    here = named.length ? named.reverse() : here
    return readLine(line, [...here, ...cities], local).map(entry => isMeant(entry) ? entry : asWritten(entry as NotedPlace))
  }))
  const hasPlaces = (lines: readonly string[]) => read(lines).some(({ kind }) => kind === 'place')

  const first = (text.split('\n').find(line => line.trim()) ?? '').replace(/^[^\u4E00-\u9FA5A-Z\d]+/i, '').replace(/#\S*/g, '').trim()
  // A headline is short and says one thing.
  const title = first.length <= 20 && !/[，。；：:、]/.test(first) && !opensDay(first) ? first : ''
  const isTold = (line: string) => !isTags(line) && !(title && line.includes(title))

  const [opening, ...marked] = splitDays(text)
  if (!marked.length)
    return { title, hasDays: false, cities, days: [read(opening!.lines)] }

  // The first day often has no heading.
  const isFirstDay = !marked.some(({ day }) => day === 1) && hasPlaces(opening!.lines.filter(isTold))
  const sections: Section[] = (isFirstDay ? [{ day: 1, lines: opening!.lines.filter(isTold) }, ...marked] : marked).sort((a, b) => a.day - b.day)
  const own = sections.map(({ lines }) => cutRecap(lines))
  const asText = (lines: readonly string[]): NoteEntry[] => lines.length ? [{ kind: 'text', text: lines.join('\n'), isOwn: true }] : []
  const days = own.map(([lines], i) => [...asText([sections[i]!.date ?? []].flat()), ...read(lines)])
  // What is said before the first day goes for the whole trip, as what is said at the end.
  if (!isFirstDay)
    days[0]!.unshift(...asText(opening!.lines.filter(isTold)))
  days.at(-1)!.push(...asText(own.flatMap(([, recap]) => recap)))
  return { title, hasDays: true, cities, days }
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
