import { kinds, wordsFor } from '../../services/gazetteer/tables'

const all = kinds.map(({ words, alone }) => ({ words: words.split(' '), isAlone: alone === 'x' }))
/** By these words people speak of the only one that a city has; those of a kind mean the same. */
const alone = all.flatMap(({ words, isAlone }) => isAlone ? [words] : [])

/** Such names are the ends of others, too: 自然博物馆, 大连博物馆, 襄阳市博物馆. */
const ends = new Set(wordsFor('ending'))
export const endsOthers = (word: string) => ends.has(word)

/** Which of the names speaks for each kind, if only one does. */
export function soleOfKind<Place extends { name: string }>(places: readonly Place[]): [word: string, place: Place][] {
  const sole = (own: Place[]) => own.length === 1 ? own : []
  return alone.flatMap(kind => kind.flatMap((word) => {
    const exact = places.filter(({ name }) => name.includes(word))
    const similar = places.filter(({ name }) => kind.some(other => name.endsWith(other)))
    // 平遥古城 is 古城 there, beside 平遥古城墙.
    const ending = exact.filter(({ name }) => name.endsWith(word))
    return sole(ending.length ? ending : exact.length ? exact : similar).map((place): [string, Place] => [word, place])
  }))
}

/** The name with another word for its kind: 白城海滩 for 白城沙滩, 二里头博物馆 for 二里头, which is one. */
export function otherEndings(word: string, whole: string): string[] {
  return all.flatMap(({ words: kind }) => {
    const own = kind.filter(ending => word.endsWith(ending)).sort((a, b) => b.length - a.length)[0]
    const stem = own ? word.slice(0, -own.length) : kind.some(ending => ending.length > 1 && whole.includes(ending)) ? word : ''
    return stem.length > 1 ? kind.map(ending => `${stem}${ending}`) : []
  })
}
