export interface Place { start: number, end: number }

const sentence = /[。；;！!？?\n]/
/** English words belong together: no temples. */
export const breath = /(?:[，,、：:（()）|｜/→➡⇒⬇↓—–【】…\u2460-\u2473]|(?<![a-z])\s|\s(?![a-z]|$))+/iu

/** Names that follow each other are spoken of together. */
const link = /^(?:[\s、和与跟及或/+＋&]|还有|以及|还是|或者|or)*$/i

/** The places in groups that are spoken of together. */
export function chainsOf<P extends Place>(text: string, places: readonly P[]): P[][] {
  const chains: P[][] = []
  for (const place of places) {
    const last = chains.at(-1)
    if (last && link.test(text.slice(last.at(-1)!.end, place.start)))
      last.push(place)
    else
      chains.push([place])
  }
  return chains
}

/** What is said of a place: in its own breath, in those that follow it in the sentence, and in the next sentence, unless that one has a place itself. */
export interface Said {
  /** The sentence up to the place, which `before` ends. */
  head: string
  before: string
  after: string
  later: string[]
  sequel: string
  /** Where the next place stands; at the end there is none, and 'none' where there is no other at all. */
  leadsTo: 'sentence' | 'later' | 'end' | 'none'
}

/** Nobody reads longer sentences; without it, texts without a full stop would take minutes. */
const LONGEST = 200
/** 迪士尼？没预算, 旅游塔蹦极？没去: the answer is said of it too. */
const question = /^([^，。；！？?\n没不吗]{0,4})[？?]/

/** `last` is where the place before it ends, `next` where the one after it begins. */
function saidOf(text: string, last: number, { start, end }: Place, next = Infinity): Said {
  const head = text.slice(Math.max(0, start - LONGEST), start).split(sentence).at(-1)!
  const [own = '', ...following] = text.slice(end, Math.min(next, end + LONGEST)).replace(question, '$1，').split(sentence)
  const leadsOn = !following.length && next < text.length
  const [after = '', ...later] = `${own}${leadsOn ? '〔' : ''}`.split(breath)
  return {
    head,
    before: head.slice(Math.max(0, head.length - start + last)).split(breath).at(-1)!,
    after,
    later: later.filter(Boolean),
    sequel: following.find(Boolean) ?? '',
    leadsTo: next === Infinity ? last ? 'end' : 'none' : leadsOn ? 'sentence' : 'later',
  }
}

/** The places that are spoken of together, with what is said of them. */
export function toldOf<P extends Place>(text: string, places: readonly P[]): { chain: P[], said: Said }[] {
  const chains = chainsOf(text, places)
  return chains.map((chain, i) => ({ chain, said: saidOf(text, chains[i - 1]?.at(-1)?.end ?? 0, { start: chain[0]!.start, end: chain.at(-1)!.end }, chains[i + 1]?.[0]?.start) }))
}
