/*
 * Turns a note that has been read into a proposal. Its days are settled first, and then each day's
 * entries become items in the order they were told. Dishes are held back until a place, a text or
 * the day's end comes, and go out together as one item.
 */
import type { PlanProposal, ProposalItem } from '@contract/records/proposal'
import type { Dish } from '../../services/gazetteer/tables'
import type { TravelNote } from './index'
import type { NoteEntry } from './line'
import { shortName } from '../../services/gazetteer/cities'
import { areaOfCity } from '../trip/areas'
import { foodOf } from '../trip/meals'
import { proposedPlace } from '../trip/tellDay'
import { arranged, MOST } from './spread'

/** The note as a trip, in its own order and words; nothing when it names neither places nor days. */
export function noteToProposal(text: string, note: TravelNote): PlanProposal | undefined {
  const places = note.days.flat().filter(entry => entry.kind === 'place')
  if (!places.length && !note.hasDays)
    return undefined
  const area = note.cities[0] && areaOfCity(note.cities[0])
  // Seven places or more without days are arranged into new ones if the first city has an area;
  // otherwise the note's own days stand.
  const days = !note.hasDays && places.length > MOST && area ? arranged(text, note.days.flat(), area) : note.days
  const where = [...new Set(places.map(({ sight }) => sight.city_code))].flatMap(code => note.cities.find(city => city.code === code) ?? []).map(shortName)
  return {
    name: note.title || `${where.join('')}${days.length}日`,
    note: places.length ? `认出了${places.length}个地点${where.length ? `，在${where.join('、')}` : ''}` : '没有认出收录的地点，文字都留在了行程里',
    journey: days.map(toItems),
  }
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
  // Without this, dishes told last in a day would be lost.
  serve()
  return items
}
