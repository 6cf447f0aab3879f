import type { Said } from './said'
import { breath } from './said'

/** Where something is said: earlier in the sentence, right before the name, right after it, in a later breath, or in the next sentence; 'anywhere' holds for the last three. */
export const spots = ['earlier', 'before', 'after', 'later', 'next', 'anywhere'] as const
export type Spot = typeof spots[number]

/** So many letters at most make one bit. */
const LENGTH = 3
/** What a breath says beyond these letters is rarely about the place. */
const REACH = 16
const LEAD = 10
const BREATHS = 4

/** How much each of so many bits counts: what is said at length weighs no more, but a word or two weigh little. */
export const shareOf = (bits: number) => 1 / Math.sqrt(Math.max(bits, 15))

/** Hands over what is said of a place, in bits of one to three letters with where they stand; ^ and $ are the ends of a breath, and all figures are the same. */
export function eachBit({ head, before, after, later, sequel, leadsTo }: Said, hand: (bit: string, ...spots: Spot[]) => void): void {
  const cut = (told: string, ...spots: Spot[]) => {
    const text = `^${told.replace(/\d+/g, '0').toLowerCase()}$`
    for (let length = 1; length <= LENGTH; length++) {
      for (let at = 0; at + length <= text.length; at++)
        hand(text.slice(at, at + length), ...spots)
    }
  }
  cut(head.slice(0, head.length - before.length).split(breath).join('，').slice(-REACH), 'earlier')
  cut(before.slice(-LEAD), 'before')
  cut(after.slice(0, REACH), 'after', 'anywhere')
  later.slice(0, BREATHS).forEach(breath => cut(breath.slice(0, REACH), 'later', 'anywhere'))
  if (sequel)
    cut(sequel.slice(0, REACH), 'next', 'anywhere')
  // Places that nobody went to are often told last, with a reason.
  if (after || later.length || sequel)
    hand(`〔${leadsTo}`, 'next')
}
