import type { Span } from './wording'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { bitsOf, shareOf, toldOf } from './wording'

/** What something can be to somebody who speaks of it, by the sign with which the texts mark it. */
export const meanings = {
  /** He goes there, or doesn't; it is his home; his way begins there, or ends, or both. */
  place: ['+', '-', 'h', 'i', 'o', 'g'],
  /** Of the whole trip, of the place before it or behind it, or of something else. */
  length: ['=', '<', '>', 'x'],
  /** From then on he is there, until then he stays; each day begins then, or ends; or something else happens. */
  time: ['a', 'z', 'f', 'u', 'x'],
  /** It is for the places that follow, or for those before it; or he comes then, or leaves. */
  day: ['>', '<', 'x'],
  /** What is told in a breath: nothing of this kind, or that he gets up late. */
  breath: ['', 'late'],
} as const
export type Topic = keyof typeof meanings
export type Meaning<One extends Topic> = typeof meanings[One][number]

export const topicOf = ({ kind }: Span): Topic => kind === 'city' || kind === 'sight' ? 'place' : kind === 'length' || kind === 'time' ? kind : 'day'

/** For each topic, how much a bit of wording speaks for each meaning. */
type Weights = Map<string, Map<string, readonly number[]>>

/** The weights that were learnt from marked texts (`npm run learn`): after the name of a topic, each line has a bit, and what it says for each meaning but the first. */
function read(texts: string): Weights {
  const weights: Weights = new Map()
  let own = new Map<string, readonly number[]>()
  for (const line of readFileSync(join(import.meta.dirname, `${texts}.tsv`), 'utf8').trimEnd().split('\n')) {
    const [bit = '', ...numbers] = line.split('\t')
    if (numbers.length)
      own.set(bit, numbers.map(Number))
    else
      weights.set(bit, own = new Map())
  }
  return weights
}

/** How likely each meaning is, by all that is said: what speaks for it and against it adds up, compared with the first one. */
function likely(weights: Weights, topic: Topic, bits: readonly string[]): number[] {
  const own = weights.get(topic)!
  const known = bits.map(bit => own.get(bit)).filter(numbers => numbers !== undefined)
  const share = shareOf(known.length)
  const sums = [1, ...own.get('')!.map((usual, k) => Math.exp(usual + share * known.reduce((sum, numbers) => sum + (numbers[k] ?? 0), 0)))]
  const all = sums.reduce((sum, one) => sum + one, 0)
  return sums.map(one => one / all)
}

/** What each thing in a text means there, with how likely each of its meanings is. */
function senseOf(texts: 'notes' | 'wishes') {
  let weights: Weights | undefined
  return {
    things: <One extends Span>(text: string, spans: readonly One[]): Map<One, Record<string, number>> => {
      weights ??= read(texts)
      return new Map(toldOf(text, spans).flatMap(({ all, bits }) => {
        const topic = topicOf(all[0]!)
        const shares = likely(weights!, topic, bits)
        const found = Object.fromEntries(meanings[topic].map((meaning, k) => [meaning, shares[k]!]))
        return all.map(one => [one, found] as const)
      }))
    },
    /** How likely each meaning of a whole breath is. */
    breath: (breath: string) => likely(weights ??= read(texts), 'breath', bitsOf(breath)),
  }
}

export const inNote = senseOf('notes')
export const inWish = senseOf('wishes')

/** What the names of a text stand for: somebody can come from a city, and not from a sight. */
export const kindOf = (named: readonly { kind: string }[]) => named.some(({ kind }) => ['city', 'region', 'town'].includes(kind)) ? 'city' as const : 'sight' as const

/** So unlikely, a place is no stop. */
const DOUBT = 0.6

/** The places of a note where nobody went. */
export function refusedInNote<Place extends { start: number, end: number, named: readonly { kind: string }[] }>(text: string, places: readonly Place[]): Set<Place> {
  const found = inNote.things(text, places.map(place => ({ start: place.start, end: place.end, kind: kindOf(place.named), place })))
  return new Set([...found].flatMap(([{ place }, is]) => is['-']! > DOUBT ? [place] : []))
}
