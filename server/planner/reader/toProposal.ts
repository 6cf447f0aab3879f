import type { PlanProposal, ProposalItem } from '@contract/records/proposal'
import type { Dish } from '../../services/gazetteer/tables'
import type { Area } from '../trip/areas'
import type { TravelNote } from './index'
import type { NotedPlace, NoteEntry } from './line'
import { shortName } from '../../services/gazetteer/cities'
import { planStay } from '../days/stay'
import { areaOfCity } from '../trip/areas'
import { foodOf } from '../trip/meals'
import { proposedPlace } from '../trip/tellDay'
import { readWish } from '../wish'

/** More places than this make no day. */
const MOST = 6

/** The note as a trip, in its own order and words; nothing when it names neither places nor days. */
export function noteToProposal(text: string, note: TravelNote): PlanProposal | undefined {
  const places = note.days.flat().filter(entry => entry.kind === 'place')
  if (!places.length && !note.hasDays)
    return undefined
  const area = note.cities[0] && areaOfCity(note.cities[0])
  const days = !note.hasDays && places.length > MOST && area ? spread(text, note.days.flat(), area) : note.days
  const where = note.cities.filter(city => places.some(({ sight }) => sight.city_code === city.code)).map(shortName)
  return {
    name: note.title || `${where.join('')}${days.length}日`,
    note: places.length ? `认出了${places.length}个地点${where.length ? `，在${where.join('、')}` : ''}` : '没有认出收录的地点，文字都留在了行程里',
    journey: days.map(toItems),
  }
}

/** A mere list of places becomes days as the planner would arrange them. */
function spread(text: string, entries: readonly NoteEntry[], area: Area): NoteEntry[][] {
  const places = entries.filter(entry => entry.kind === 'place')
  const sights = places.map(({ sight }) => sight).filter(sight => area.sights.includes(sight))
  const wish = readWish(text, new Date())
  const asked = { ...wish, without: [], aims: sights.map(sight => ({ named: { kind: 'sight' as const, sight } })) }
  const count = wish.days ?? Math.ceil(places.length / 4)
  const { days } = planStay({ sights, lodging: area.lodging, days: count }, asked)
  const found = days.map(stops => stops.flatMap(({ sight }) => places.find(place => place.sight === sight) ?? []))
  const left = places.filter(place => !found.some(day => day.includes(place)))
  const spread = (left.length ? [...found, left] : found).map(day => day.flatMap(place => withWords(entries, place)))
  const first = entries.findIndex(({ kind }) => kind === 'place')
  return spread.with(0, [...entries.slice(0, first), ...spread[0]!])
}

/** The place with the dishes and texts that follow it. */
function withWords(entries: readonly NoteEntry[], place: NotedPlace): NoteEntry[] {
  const from = entries.indexOf(place)
  const next = entries.findIndex(({ kind }, i) => i > from && kind === 'place')
  return entries.slice(from, next < 0 ? undefined : next)
}

function toItems(entries: readonly NoteEntry[]): ProposalItem[] {
  const items: ProposalItem[] = []
  let dishes: Dish[] = []
  const serve = () => {
    if (dishes.length)
      items.push(foodOf(dishes))
    dishes = []
  }
  for (const entry of entries) {
    if (entry.kind === 'dish') {
      dishes.push(entry.dish)
      continue
    }
    serve()
    items.push(entry.kind === 'text' ? { type: 'text', note: entry.text } : { ...proposedPlace(entry.sight), note: entry.note || entry.sight.note })
  }
  serve()
  return items
}
