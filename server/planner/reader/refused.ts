import type { Mention } from '../names'
import { refusedInNote } from '../sense'
import { chainsOf } from '../sense/said'
import { takesBack } from '../words'

/** A choice follows so soon, in letters. */
const SOON = 30
const chooses = /(?:只[去走逛玩看爬]?了?|选了?|[去逛走爬][的了])$/

/** 拙政园、留园二选一，选了留园: of places that are named together only one was taken, and named again. */
function notTaken(text: string, places: readonly Mention[]): Mention[] {
  return chainsOf(text, places).flatMap((chain) => {
    const end = chain.at(-1)!.end
    const taken = places.find(({ start, word }) => start > end && start < end + SOON && chain.some(place => place.word === word) && chooses.test(text.slice(end, start)))
    return taken ? chain.filter(({ word }) => word !== taken.word) : []
  })
}

const sightsOf = ({ named }: Mention) => named.flatMap(one => one.kind === 'sight' ? [one.sight] : [])

const takesBackAny = new RegExp(takesBack, 'gi')
/** 第一天云冈，第二天悬空寺。哦不对，云冈是第三天: whatever is said anew was told wrongly before. */
function takenBack(text: string, places: readonly Mention[]): Mention[] {
  return [...text.matchAll(takesBackAny)].flatMap(({ index }) => {
    const end = text.indexOf('\n', index)
    const anew = places.filter(({ start }) => start > index && (end < 0 || start < end)).map(({ word }) => word)
    return places.filter(({ start, word }) => start < index && anew.includes(word))
  })
}

/** The places of a note where nobody went. */
export function refusedPlaces(text: string, mentions: readonly Mention[]): Mention[] {
  const places = mentions.filter(({ named }) => named.some(({ kind }) => kind === 'sight' || kind === 'stranger'))
  const refused = [...refusedInNote(text, places), ...notTaken(text, places), ...takenBack(text, places)]
  // 长城别纠结：八达岭人挤人，我们去的慕田峪: of a place that has two names in a line, the last word counts.
  const isLost = (place: Mention) => refused.some(other => other.start > place.end && other.word !== place.word && !text.slice(place.end, other.start).includes('\n') && sightsOf(other).some(sight => sightsOf(place).includes(sight)))
  return places.filter(place => refused.includes(place) || isLost(place))
}
