import type { Aim } from './aims'

type Place = Aim & { at: number }

/** Where the trip begins, and where it ends, by what stands beside the name. */
const begins = { before: /(?:第一站|首站|头一?站)[是去到]?$/, after: /^市?(?:进(?!去)|打头|开头|开始|起步|起[，,。]|落地)/ }
const ends = { before: /(?:最后一站|末站|终点站?)[是去到]?$/, after: /^市?(?:出(?![发去来])|收尾|殿后|结尾|收官|飞?回[家来程]|离开)/ }
const isThere = ({ before, after }: typeof begins, text: string, { at, word = '' }: Place) => before.test(text.slice(0, at)) || after.test(text.slice(at + word.length))

/** 开封洛阳四天，先洛阳后开封, or 福州进厦门出，中间泉州: the order that is told. */
export function inOrder(text: string, places: readonly Place[]): { places: Place[], isOrdered: boolean } {
  const first = text.search(/先(?=[^，。]{0,6}[，,]?\s*(?:[后再第从]|然后|最后))|先飞|先[去到玩]?[^先，。\s]{2,4}$/)
  const turns = places.map(place => isThere(begins, text, place) ? -1 : isThere(ends, text, place) ? 1 : first >= 0 && place.at > first ? -0.5 : 0)
  const isRoute = /[进飞到][^，。]{0,6}[出离回](?:[，,。\s]|$)|飞机到[^，]{2,4}，从/.test(text)
  const isOrdered = first >= 0 || isRoute || turns.some(Boolean)
  return { places: places.map((place, i) => ({ place, turn: turns[i]! })).sort((a, b) => a.turn - b.turn).map(({ place }) => place), isOrdered }
}
