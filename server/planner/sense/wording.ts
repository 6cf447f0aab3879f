import { breath, chainsOf } from './said'

/** What a text speaks of: a place, a length of time, an hour, a day. */
export interface Span { start: number, end: number, kind: Kind }
export type Kind = keyof typeof letters

const letters = { city: 'C', sight: 'S', length: 'D', time: 'T', first: 'F', last: 'L', day: 'O' }
/** 两晚, 5日游 and 五个月 are lengths that are spoken of in their own way. */
const letterOf = (kind: Kind, word: string) => kind !== 'length' ? letters[kind] : word.endsWith('游') ? 'G' : word.endsWith('月') ? 'M' : /^[^天日]*[晚夜]/.test(word) ? 'N' : 'D'
/** Several cities that are spoken of together. */
const CITIES = 'Z'
const place = /[CSZ]/
const isPlace = ({ kind }: Span) => kind === 'city' || kind === 'sight'

/** The text with one letter for each thing, so that what is said of one city is said of all; `at` tells where the letter stands. */
function abstracted<One extends Span>(text: string, spans: readonly One[]): { plain: string, things: { all: One[], at: number }[] } {
  const chains = chainsOf(text, spans.filter(isPlace))
  const groups = [...chains, ...spans.filter(one => !isPlace(one)).map(one => [one])].sort((a, b) => a[0]!.start - b[0]!.start)
  let [plain, last] = ['', 0]
  const write = (part: string) => part.toLowerCase().replace(/\d+/g, '0').replaceAll('\n', '⏎').replaceAll('\t', ' ')
  const things = groups.map((all) => {
    plain += write(text.slice(last, all[0]!.start))
    const at = plain.length
    last = all.at(-1)!.end
    plain += all.filter(({ kind }) => kind === 'city').length > 1 ? CITIES : letterOf(all[0]!.kind, text.slice(all[0]!.start, last))
    return { all, at }
  })
  return { plain: plain + write(text.slice(last)), things }
}

const sentence = /[。；;！!？?⏎]/
/** 迪士尼？没预算, 旅游塔蹦极？没去: the answer is said of it too. */
const question = /^([^，。；！？?⏎没不吗]{0,4})[？?]/

const LENGTH = 3
const [LEAD, REACH] = [12, 16]
const BREATHS = 4

/** How much each of so many bits counts: what is said at length weighs no more, but a word or two weigh little. */
export const shareOf = (bits: number) => 1 / Math.sqrt(Math.max(bits, 15))

/** Up to the next place: what is said after it is said of that one. */
function untilPlace(text: string): [own: string, beyond: string] {
  const next = text.search(place)
  return next < 0 ? [text, ''] : [text.slice(0, next + 1), text.slice(next + 1)]
}

function* cut(spot: string, text: string, length = LENGTH): Generator<string> {
  const told = `^${text}$`
  for (let size = 1; size <= length; size++) {
    for (let at = 0; at + size <= told.length; at++)
      yield `${spot} ${told.slice(at, at + size)}`
  }
}

/** What is said of the thing that stands at that place, in bits of a few letters with where they stand. */
function* bitsAt(plain: string, at: number): Generator<string> {
  const self = plain[at]!
  const [left, right] = [plain.slice(Math.max(0, at - 200), at), plain.slice(at + 1, at + 200)]
  const head = left.split(sentence).at(-1)!
  const [tail = '', ...following] = right.replace(question, '$1，').split(sentence)
  const isOfPlace = place.test(self)
  const own = head.split(breath).at(-1)!
  const last = isOfPlace ? own.search(/[CSZ][^CSZ]*$/) : 0
  const before = own.slice(Math.max(last, 0))
  yield* cut('b', before.slice(-LEAD))
  yield* cut('e', head.slice(0, head.length - before.length).split(breath).join('，').slice(-REACH))
  const [mine, others] = isOfPlace ? untilPlace(tail) : [tail, '']
  const [after = '', ...later] = mine.split(breath)
  yield* cut('a', after.slice(0, REACH))
  yield* cut('w', after.slice(0, REACH))
  for (const one of later.filter(Boolean).slice(0, BREATHS)) {
    yield* cut('l', one.slice(0, REACH))
    yield* cut('w', one.slice(0, REACH))
  }
  if (others)
    yield* cut('o', others.split(breath)[0]!.slice(0, 8), 2)
  // Places that nobody went to are often told last, with a reason.
  if (isOfPlace)
    yield `t ${place.test(tail) ? 'sentence' : place.test(right) ? 'later' : place.test(left) ? 'end' : 'none'}`
  const sequel = others || place.test(mine) ? '' : following.find(Boolean) ?? ''
  if (sequel) {
    const [told] = untilPlace(sequel.slice(0, REACH))
    yield* cut('n', told)
    yield* cut('w', told)
  }
  // Right beside it, longer wordings count, whatever stands between them.
  const [l, r] = [`^${left}`, `${right}$`]
  for (let size = 1; size <= 5; size++) {
    if (size <= l.length)
      yield `L ${l.slice(-size)}`
    if (size <= r.length)
      yield `R ${r.slice(0, size)}`
  }
  for (const [x, y] of [[1, 1], [2, 1], [1, 2], [2, 2]] as const)
    yield `B ${l.slice(-x)}_${r.slice(0, y)}`
}

export interface Told<One> { all: One[], bits: string[] }

/** The things of a text, places that are spoken of together as one, with what is said of each. */
export function toldOf<One extends Span>(text: string, spans: readonly One[]): Told<One>[] {
  const { plain, things } = abstracted(text, spans)
  const count = (letter: RegExp) => plain.match(letter)?.length ?? 0
  const cities = things.filter(({ at }) => /[CZ]/.test(plain[at]!))
  return things.map(({ all, at }) => {
    const self = plain[at]!
    const bits = [...bitsAt(plain, at), `k ${self}`]
    if (/[CZ]/.test(self)) {
      const i = cities.findIndex(one => one.at === at)
      bits.push(`i ${i ? i === cities.length - 1 ? 'last' : 'mid' : cities.length > 1 ? 'first' : 'only'}`)
      const word = text.slice(all[0]!.start, all[0]!.end)
      const same = cities.filter(one => one.at !== at && one.all.some(other => text.slice(other.start, other.end) === word))
      bits.push(`s ${same.some(one => one.at < at) ? 'again' : ''}${same.some(one => one.at > at) ? 'once' : ''}`)
    }
    if (/[DNGM]/.test(self))
      bits.push(`i D${Math.min(count(/[DNGM]/g), 4)}C${Math.min(count(/[CZ]/g), 3)}`)
    return { all, bits }
  })
}

/** All that is said in one breath. */
export const bitsOf = (breath: string) => [...cut('t', breath.toLowerCase().replace(/\d+/g, '0').replace(/\s/g, ' '), 4)]
