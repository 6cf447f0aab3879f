import type { Mention } from '../names'
import type { Draft } from './draft'

export interface Line { text: string, start: number, end: number, places: Mention[] }

/** Each line, with the places in it that still stand. */
export function linesOf(draft: Draft): Line[] {
  let at = 0
  return draft.text.split('\n').map((text) => {
    const start = at
    at += text.length + 1
    return { text, start, end: at - 1, places: draft.within(start, at - 1) }
  })
}
