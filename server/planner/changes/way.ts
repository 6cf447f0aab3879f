import type { Mention } from '../names'
import type { Draft } from './draft'
import { dayKey, dayNames } from './words'

/** A way to change what was told before. */
export interface Way {
  example: string
  words: string
  apply: (draft: Draft, match: RegExpMatchArray) => void
}

export interface Day { key: string, name: string, start: number, end: number }

/** Where the text begins to tell of a day, as far as the names of days show it. */
export function daysOf({ marked }: Draft, start: number, end: number): Day[] {
  return [...marked.slice(start, end).matchAll(dayNames)].map(({ index, 0: name }) => ({ key: dayKey(name), name, start: start + index, end: start + index + name.length }))
}

export const placesOf = (draft: Draft, { index = 0, 0: whole }: RegExpMatchArray): Mention[] => draft.within(index, index + whole.length)
