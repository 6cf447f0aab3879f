import type { Area } from '../trip/areas'
import type { NotedPlace, NoteEntry } from './line'
import { planStay } from '../days/stay'
import { readWish } from '../wish'

/** More places than this make no day. */
export const MOST = 6

/** Days that are told together share their places in the order in which they are told, each with the words that follow it. */
export function spread(entries: readonly NoteEntry[], days: number): NoteEntry[][] {
  const starts = entries.flatMap(({ kind }, i) => kind === 'place' ? [i] : [])
  const cuts = Array.from({ length: days }, (_, day) => day ? starts[Math.ceil(starts.length * day / days)] ?? entries.length : 0)
  return cuts.map((cut, day) => entries.slice(cut, cuts[day + 1]))
}

/** A mere list of places becomes days as the planner would arrange them. */
export function arranged(text: string, entries: readonly NoteEntry[], area: Area): NoteEntry[][] {
  const places = entries.filter(entry => entry.kind === 'place')
  const sights = places.map(({ sight }) => sight).filter(sight => area.sights.includes(sight))
  const wish = readWish(text, new Date())
  const asked = { ...wish, without: [], aims: sights.map(sight => ({ named: { kind: 'sight' as const, sight } })) }
  // 年票365天有效 is no length of a trip.
  const count = Math.min(wish.days ?? Math.ceil(places.length / 4), places.length)
  const plan = planStay({ sights, lodging: area.lodging, days: count }, asked)
  const found = plan.days.map(stops => stops.flatMap(({ sight }) => places.find(place => place.sight === sight) ?? []))
  const left = places.filter(place => !found.some(day => day.includes(place)))
  if (found.some(day => !day.length))
    return spread(entries, count)
  const days = (left.length ? [...found, left] : found).map(day => day.flatMap(place => withWords(entries, place)))
  return days.with(0, [...entries.slice(0, entries.indexOf(places[0]!)), ...days[0]!])
}

/** The place with the dishes and texts that follow it. */
function withWords(entries: readonly NoteEntry[], place: NotedPlace): NoteEntry[] {
  const from = entries.indexOf(place)
  const next = entries.findIndex(({ kind }, i) => i > from && kind === 'place')
  return entries.slice(from, next < 0 ? undefined : next)
}
