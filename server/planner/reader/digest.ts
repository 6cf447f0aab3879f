import type { NotePlace } from '@contract/calls/tools'
import type { City } from '@contract/records/city'
import type { PlanProposal } from '@contract/records/proposal'
import type { Entry } from '../names'
import type { TravelNote } from './index'
import { spotOf } from '../../services/gazetteer/search'
import { readNote } from './index'
import { strangersIn } from './strangers'
import { noteToProposal } from './toProposal'

/** Reading a note of this length takes a tenth of a second; longer ones would hold up everybody else. */
export const LONG = 2000

/** What is wanted of a note: its trip, or the places alone. */
export type Aim = 'trip' | 'places'

/** Names that aren't on record can be given with it. */
export interface NoteText { text: string, aim: Aim, more?: readonly Entry[] }

/** What came out of a note, in plain records that can be sent from one process to another. */
export interface Digest {
  trip?: PlanProposal
  places: NotePlace[]
  cities: City[]
  /** Parts of the text that may be names of places nobody here knows. */
  strangers: string[]
}

/** Nobody means anything by more than three blanks, and each costs as much as all before it. */
const blanks = /([^\S\n]{3})[^\S\n]+|(\n{3})\n+/g

export function digest({ text: given, aim, more = [] }: NoteText): Digest {
  const text = given.replace(blanks, '$1$2')
  const note = readNote(text, more)
  return {
    trip: aim === 'trip' ? noteToProposal(text, note) : undefined,
    places: aim === 'places' ? placesOf(note) : [],
    cities: note.cities,
    strangers: strangersIn(note),
  }
}

function placesOf({ days }: TravelNote): NotePlace[] {
  const seen = new Set<number>()
  return days.flat().flatMap((entry) => {
    if (entry.kind !== 'place' || seen.has(entry.sight.id))
      return []
    seen.add(entry.sight.id)
    const { id: _, ...spot } = spotOf(entry.sight)
    return [{ ...spot, old_name: entry.word, note: entry.note, price: entry.price ?? '' as const, startTime: entry.time === undefined ? '' as const : entry.time * 60 }]
  })
}
