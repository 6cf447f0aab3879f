import { inWish } from '../sense'
import { thingsIn } from './things'

/** So likely, somebody doesn't want what he names. */
const SURE = 0.7

/** The words that speak of what somebody won't see, among those that name kinds of places. */
export function refusedIn<Word extends { start: number, end: number }>(text: string, words: readonly Word[]): Set<Word> {
  if (!words.length)
    return new Set()
  const kinds = words.map(({ start, end }) => ({ start, end, kind: 'sight' as const }))
  // What stands for the names: see `readAims`.
  const names = [...text.matchAll(/〇/g)].map(({ index }) => ({ start: index, end: index + 1, kind: 'city' as const }))
  const places = [...kinds, ...names].sort((a, b) => a.start - b.start || b.end - a.end)
  const refused = [...inWish.things(text, thingsIn(text, places))].filter(([{ kind }, is]) => kind === 'sight' && is['-']! > SURE).map(([thing]) => thing)
  return new Set(words.filter(({ start, end }) => refused.some(thing => thing.start <= start && thing.end >= end)))
}

/** Whether one of the things that the pattern finds is refused. */
export const refuses = (text: string, things: RegExp) => refusedIn(text, [...text.matchAll(things)].map(({ 0: word, index }) => ({ start: index, end: index + word.length }))).size > 0
