import type { Mention } from '../names'
import { choose } from './choices'
import { Draft } from './draft'
import { edit } from './edits'
import { readHeadings } from './headings'
import { discuss, settle } from './talk'
import { readTicks } from './ticks'

export { isStruck, isSure, standing, withoutStrokes } from './draft'

/** The text with everything taken back that its writer, or whoever answers him, took back. */
export function changed(text: string, find: (text: string) => Mention[], speakers: readonly string[] = []): { text: string, dropped: Mention[] } {
  const draft = new Draft(text, find(text))
  choose(draft)
  settle(draft, speakers)
  discuss(draft, speakers)
  edit(draft)
  readHeadings(draft)
  readTicks(draft)
  return { text: draft.toString(), dropped: draft.dropped() }
}
