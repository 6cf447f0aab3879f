import type { Mention } from '../names'
import type { Aim } from './aims'

type Place = Aim & { at: number }

/** Where the trip begins, and where it ends, by what stands beside the name. */
const begins = { before: /(?:第一站|首站|头一?站|落地|降落|去程)[是去到在飞]{0,2}$/, after: /^市?(?:进(?![去行])|打头|开头|开始|起步|落地|降落|下飞?机)/ }
const ends = { before: /(?:最后一站|末站|终点站?|[返回]程|最后从)[是去到从在]{0,2}$/, after: /^市?(?:出(?![发去来])|收尾|结尾|离开|返[程航]|回程|飞走|(?:直接|直?飞)?回(?!民|族))/ }
/** 先洛阳后开封, 先飞昆明 */
const first = /先(?=[^，。]{0,6}[，,]?\s*(?:[后再第从]|然后|最后))|先飞|先[去到玩]?[^先，。\s]{2,4}$/
/** 福州进厦门出 */
const isRoute = /[进飞到][^，。]{0,6}[出离回](?:[，,。\s]|$)/

const isBeside = ({ before, after }: typeof begins, text: string, start: number, end: number) => before.test(text.slice(0, start)) || after.test(text.slice(end))

/** 从〔西安〕一路玩到〔洛阳〕 */
const goesOn = /^市?(?:一路|慢慢)*[玩逛游吃]+着?到$/
const flies = /飞[到往]?$/

/** 海口落地，三亚飞走: who comes to one city and goes home from another sees both, and lives in neither. */
export function endsOfWay(text: string, cities: readonly Mention[]): Mention[] {
  const first = cities.findIndex(({ start, end }, i) => isBeside(begins, text, start, end) || flies.test(text.slice(0, start)) || goesOn.test(text.slice(end, cities[i + 1]?.start)))
  const from = cities[first]
  const to = from && cities.slice(first + 1).find(({ start, end }) => goesOn.test(text.slice(from.end, start)) || isBeside(ends, text, start, end))
  return from && to && from.word !== to.word ? [from, to] : []
}

/** The places in the order that is told: 开封洛阳四天，先洛阳后开封. */
export function inOrder(text: string, places: readonly Place[]): { places: Place[], isOrdered: boolean } {
  const from = text.search(first)
  const turnOf = ({ at, word = '' }: Place) => {
    const isThere = (signs: typeof begins) => isBeside(signs, text, at, at + word.length)
    return isThere(begins) ? -1 : isThere(ends) ? 1 : from >= 0 && at > from ? -0.5 : 0
  }
  const turns = places.map(place => ({ place, turn: turnOf(place) }))
  return { places: turns.toSorted((a, b) => a.turn - b.turn).map(({ place }) => place), isOrdered: from >= 0 || isRoute.test(text) || turns.some(({ turn }) => turn) }
}
