import type { Mention } from '../names'
import type { Likely } from './line'
import { likelyIn } from '../roles'
import { noteSense } from '../sense'

/** So many letters on both sides tell which of several equal names is meant; sentences that were joined or lost the name of their day keep fewer. */
const REACH = [8, 3, 0]

/** How likely each place of the text was visited, as all of it sounds: the next sentence often tells what became of it. Each line asks for its own. */
export function visitsIn(text: string, mentions: readonly Mention[]): Likely {
  const places = mentions.filter(({ named }) => named.some(({ kind }) => kind === 'sight' || kind === 'stranger'))
  const known = new Map<number, number>()
  const visited = new Set<string>()
  for (const [{ start, word }, likely] of likelyIn(text, places, noteSense)) {
    // Whoever comes back to a place in his last words was there all the same.
    known.set(start, visited.has(word) ? Math.max(likely, 0) : likely)
    if (likely > 0)
      visited.add(word)
  }
  return (line, { start, end }) => {
    for (const before of REACH) {
      for (const after of REACH) {
        const from = Math.max(start - before, 0)
        const at = text.indexOf(line.slice(from, end + after))
        if (at >= 0)
          return known.get(at + start - from) ?? 0
      }
    }
    return 0
  }
}
