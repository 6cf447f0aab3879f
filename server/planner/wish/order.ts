import type { Place } from './aims'

/** 先洛阳后开封, 先飞昆明 */
const first = /先(?=[^，。]{0,6}[，,]?\s*(?:[后再第从]|然后|最后))|先飞|先[去到玩]?[^先，。\s]{2,4}$/

/** The places in the order that is told: 开封洛阳四天，先洛阳后开封, with those at its ends where his way begins and ends. */
export function inOrder(text: string, places: readonly Place[]): { places: Place[], isOrdered: boolean } {
  const from = text.search(first)
  const isEnd = (end: Place['role'], { word }: Place) => places.some(place => place.word === word && place.role === end)
  const turnOf = (place: Place) => isEnd('i', place) ? -1 : isEnd('o', place) ? 1 : from >= 0 && place.at > from ? -0.5 : 0
  const turns = places.map(place => ({ place, turn: turnOf(place) }))
  return { places: turns.toSorted((a, b) => a.turn - b.turn).map(({ place }) => place), isOrdered: from >= 0 || turns.some(({ turn }) => turn) }
}
