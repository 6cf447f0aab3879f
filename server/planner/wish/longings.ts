import type { Sight } from '../../services/gazetteer/tables'
import { sights, wants } from '../../services/gazetteer/tables'

/** What somebody wants to find wherever he goes: the sea, snow, a good breakfast. */
export interface Longing {
  /** As he said it. */
  word: string
  /** The first of them have the most of it. */
  cities: string[]
  /** One of these answers it; none where the whole city does. */
  places: ReadonlySet<Sight>
}

const table = wants.map(({ words, cities, places }) => {
  const names = places.split(' ')
  return { words: words.split(' '), cities: cities.split(' '), places: new Set(sights.filter(({ name }) => names.includes(name))) }
})

/** Who has never seen the sea wants to: 没见过海. */
const refused = /(?:不(?!是)|别(?!的)|没(?!有?[见看去吃坐玩到])|腻|讨厌|禁忌)[^，。]{0,3}$/
const refusedAfter = /^[^，。]{0,2}(?:就?算了|就?免了|不[去看要吃逛]|除外|[看吃去]腻)/

export function readLongings(text: string): { longings: Longing[], refused: Longing[] } {
  const longings: Longing[] = []
  const not: Longing[] = []
  for (const { words, ...answers } of table) {
    const found = words.filter(word => text.includes(word))
    const isRefused = (word: string) => refused.test(text.slice(0, text.indexOf(word))) || refusedAfter.test(text.slice(text.indexOf(word) + word.length))
    const word = found.find(word => !isRefused(word))
    if (word)
      longings.push({ word, ...answers })
    else if (found[0])
      not.push({ word: found[0], ...answers })
  }
  return { longings, refused: not }
}
