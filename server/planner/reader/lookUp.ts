import type { City } from '@contract/records/city'
import type { Entry } from '../names'
import type { TravelNote } from './index'
import { services } from '../../services'
import { within } from '../../services/online/patience'
import { foundSight } from '../foundSight'
import { readNote } from './index'

/** Whoever sent a text looks for its places a second later. */
const SOON = 700
const MOST = 12

/** What stands between names, and what people say before one. */
const breaks = /[^\u4E00-\u9FA5A-Z]+|然后|接着|再去|再到/i
const before = /^(?:第.天|早上|上午|中午|下午|傍晚|晚上|打卡|前往|参观|[逛去到吃住])+/
/** Things that stand everywhere under the same name. */
const everywhere = /停车场|游客中心|售票处|地铁站|公交站|服务区|卫生间|洗手间|^.?(?:酒店|民宿|宾馆|超市|便利店|早餐店|火锅店|咖啡店|咖啡馆)$/

/** Parts of the text that may be names of places nobody here knows. */
function strangersIn({ days }: TravelNote): string[] {
  const texts = days.flat().flatMap(entry => entry.kind === 'text' ? [entry.text] : entry.kind === 'place' ? [entry.note] : [])
  const parts = texts.flatMap(text => text.split(breaks)).map(part => part.replace(before, ''))
  return [...new Set(parts)].filter(part => part.length >= 3 && part.length <= 12 && !everywhere.test(part)).slice(0, MOST)
}

async function lookUp(name: string, cities: readonly City[]): Promise<Entry[]> {
  const found = await services.places.search({ text: name, city: cities[0], size: 5 })
  const spot = found.find(({ title, city, label }) => label !== '城市' && title.split(/[（(]/)[0]!.trim() === name && cities.some(({ name }) => name === city))
  return spot ? [[name, [{ kind: 'sight', sight: foundSight(spot) }]]] : []
}

/** Reads a note as `readNote` does, and finds on the map what isn't on record. */
export async function readNoteWithMap(text: string): Promise<TravelNote> {
  const note = readNote(text)
  if (!note.cities.length)
    return note
  const found = await within(SOON, Promise.all(strangersIn(note).map(name => lookUp(name, note.cities))))
  return found?.some(entries => entries.length) ? readNote(text, found.flat()) : note
}
