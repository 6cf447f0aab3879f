import type { Database } from '../data/database'
import type { Settings } from '../settings'
import { id } from '@contract/call'

export interface Desk { db: Database, settings: Settings }

/** One subject of the desk. */
export interface Command {
  /** Each way to call it, with what it does. */
  usage: Record<string, string>
  /** Answers what the terminal shows; nothing when the words make no sense. */
  run: (desk: Desk, ...words: string[]) => Promise<string | undefined>
}

/** A number as it was typed, within the bounds of every id; 0 for anything else. */
export const numberOf = (word = '') => id.safeParse(word).data ?? 0

/** Rows one below the other, and nothing in them can steer the terminal. Texts are whole: an address or a complaint may say the most at its end. */
export function table(rows: (string | number)[][], none: string): string {
  return rows.map(row => row.map(cell => String(cell).replace(/[\s\p{C}]+/gu, ' ')).join('  ')).join('\n') || none
}
