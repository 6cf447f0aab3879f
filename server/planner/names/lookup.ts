import type { Entry, Named } from './dictionary'

const between = /[ '’.\-]/
const isLetter = (sign = '') => sign >= 'a' && sign <= 'z'
const isLatin = /^[a-z]+$/

/** The text from there on as far as it can be one Latin name of so many letters at most, by its end: Jing'an Temple is jingan, and jingantemple. */
function latinAt(text: string, start: number, longest: number): [word: string, end: number][] {
  const found: [string, number][] = []
  let word = ''
  for (let at = start; word.length < longest && (isLetter(text[at]) || between.test(text[at] ?? '')); at++) {
    if (isLetter(text[at]))
      word += text[at]
    if (isLetter(text[at]) && !isLetter(text[at + 1]))
      found.push([word, at + 1])
  }
  return found.reverse()
}

/** Names to be looked for in texts. However many there are, a text is read in the same time. */
export class Lookup {
  readonly #named = new Map<string, Named[]>()
  /** How long the names are that begin with a letter, the longest first. */
  readonly #lengths = new Map<string, number[]>()
  #longestLatin = 0

  constructor(entries: Iterable<Entry>) {
    for (const [name, named] of entries) {
      const word = name.toLowerCase()
      this.#named.set(word, [...this.#named.get(word) ?? [], ...named])
      const lengths = this.#lengths.get(word[0]!) ?? []
      if (isLatin.test(word))
        this.#longestLatin = Math.max(this.#longestLatin, word.length)
      else if (!lengths.includes(word.length))
        this.#lengths.set(word[0]!, [...lengths, word.length].sort((a, b) => b - a))
    }
  }

  /** The names that stand there in a text of small letters, the longest first: 南京路 is a street in 上海 before 南京 is a city. */
  at(text: string, start: number): { end: number, named: Named[] }[] {
    const ends = (this.#lengths.get(text[start]!) ?? []).map(length => start + length).filter(end => end <= text.length)
    const words = ends.map((end): [string, number] => [text.slice(start, end), end])
    // Latin names begin and end where words do.
    const latin = isLetter(text[start]) && !isLetter(text[start - 1]) ? latinAt(text, start, this.#longestLatin) : []
    return [...latin, ...words].flatMap(([word, end]) => {
      const named = this.#named.get(word)
      return named ? [{ end, named }] : []
    })
  }
}
