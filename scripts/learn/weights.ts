import { shareOf } from '../../server/planner/sense/wording'

/** What is said of something, in bits, and which of its meanings that has. */
export interface Example { bits: readonly string[], meaning: number }

const ROUNDS = 8
const STEP = 0.3
/** What stands in so few examples tells nothing. */
const LEAST = 4

/** How much each bit speaks for each of the meanings; '' is what holds before anything is said (logistic regression). */
export function learn(examples: readonly Example[], meanings: number): Map<string, Float64Array> {
  const times = new Map<string, number>()
  for (const { bits } of examples)
    new Set(bits).forEach(bit => times.set(bit, (times.get(bit) ?? 0) + 1))
  const names = [...times.keys()].filter(bit => times.get(bit)! >= LEAST)
  const idOf = new Map(names.map((bit, id) => [bit, id * meanings]))
  const rows = examples.map(({ bits }) => Int32Array.from(bits.flatMap(bit => idOf.get(bit) ?? [])))
  const weights = new Float64Array(names.length * meanings)
  const moved = new Float64Array(weights.length).fill(0.01)
  const usual = new Float64Array(meanings)
  const sums = new Float64Array(meanings)
  for (let round = 0; round < ROUNDS; round++) {
    for (let i = 0; i < rows.length; i++) {
      // Mixed, so that no text is learnt in one go, and the same each time.
      const at = (i * 7919 + round * 104729) % rows.length
      const row = rows[at]!
      const share = shareOf(row.length)
      for (let k = 0; k < meanings; k++)
        sums[k] = Math.exp(usual[k]! + share * row.reduce((sum, id) => sum + weights[id + k]!, 0))
      const all = sums.reduce((sum, one) => sum + one, 0)
      for (let k = 0; k < meanings; k++) {
        const miss = sums[k]! / all - Number(examples[at]!.meaning === k)
        usual[k]! -= 0.02 * miss
        for (const id of row) {
          moved[id + k]! += (miss * share) ** 2
          weights[id + k]! -= STEP * miss * share / Math.sqrt(moved[id + k]!)
        }
      }
    }
  }
  return new Map([['', usual], ...names.map(name => [name, weights.slice(idOf.get(name), idOf.get(name)! + meanings)] as const)])
}
