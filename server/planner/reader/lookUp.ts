import type { City } from '@contract/records/city'
import type { Asker } from '../../fairLine'
import type { Entry } from '../names'
import type { Aim, Digest, NoteText } from './digest'
import { join } from 'node:path'
import { beside } from '../../beside'
import { services } from '../../services'
import { sights } from '../../services/gazetteer/tables'
import { within } from '../../services/online/patience'
import { foundSight } from '../foundSight'
import { digest, LONG } from './digest'

/** Whoever sent a text looks for its places a second later. */
const SOON = 700

/** In ms: the longest notes take a few seconds, with the start of the process, and nonsense keeps others waiting no longer than this. */
const LONGEST = 30_000

const digestBeside = beside<NoteText, Digest>(join(import.meta.dirname, 'digestBeside.ts'), LONGEST)

async function lookUp(name: string, cities: readonly City[]): Promise<Entry[]> {
  const found = await services.places.search({ text: name, city: cities[0], size: 5 })
  // 成都站 is a part of the journey more often than the station.
  const spot = found.find(({ title, city, label }) => !['城市', '车站'].includes(label) && title.split(/[（(]/)[0]!.trim() === name && cities.some(({ name }) => name === city))
  return spot ? [[name, [{ kind: 'sight', sight: sights.find(({ id }) => id === spot.id) ?? foundSight(spot) }]]] : []
}

/** Reads a note for somebody, and finds on the map what isn't on record. */
export async function readWithMap(text: string, aim: Aim, who?: Asker['who']): Promise<Digest> {
  const read = (note: NoteText) => text.length > LONG ? digestBeside(note, who) : digest(note)
  const first = await read({ text, aim })
  if (!first.cities.length)
    return first
  const found = await within(SOON, Promise.all(first.strangers.map(name => lookUp(name, first.cities))))
  return found?.some(entries => entries.length) ? read({ text, aim, more: found.flat() }) : first
}
