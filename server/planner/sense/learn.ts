import type { Said } from './said'
import type { Spot } from './wording'
import { toldOf } from './said'
import { eachBit, shareOf } from './wording'

/** What is said of a place, and whether somebody goes there. */
interface Example { said: Said, isStop: boolean }

/** The places of a text in which they are marked: 〔+西湖〕 is a stop, 〔-灵隐寺〕 none. */
export function examplesIn(marked: string): Example[] {
  const places: { start: number, end: number, isStop: boolean }[] = []
  let text = ''
  for (const part of marked.replaceAll('⏎', '\n').split(/(?=〔)|〕/)) {
    const name = part.replace(/^〔[+-]/, '')
    if (name !== part)
      places.push({ start: text.length, end: text.length + name.length, isStop: part[1] === '+' })
    text += name
  }
  return toldOf(text, places).map(({ chain, said }) => ({ said, isStop: chain.at(-1)!.isStop }))
}

const ROUNDS = 8
const STEP = 0.3
/** What stands in one example alone tells nothing. */
const LEAST = 2

/** How much each bit of wording speaks for a visit, above 0, or against one, by where it stands; '' is what holds before anything is said (logistic regression). */
export function learn(examples: readonly Example[]): { bit: string, spot: Spot, weight: number }[] {
  const times = new Map<string, number>()
  const wordings = examples.map(({ said }) => {
    const wording: string[] = []
    eachBit(said, (bit, ...spots) => wording.push(...spots.map(spot => `${spot} ${bit}`)))
    new Set(wording).forEach(bit => times.set(bit, (times.get(bit) ?? 0) + 1))
    return wording
  })
  const bits = [...times.keys()].filter(bit => times.get(bit)! >= LEAST)
  const idOf = new Map(bits.map((bit, id) => [bit, id]))
  const rows = wordings.map(wording => wording.flatMap(bit => idOf.get(bit) ?? []))
  const weights = new Float64Array(bits.length)
  const moved = new Float64Array(bits.length).fill(0.01)
  let usual = 0
  for (let round = 0; round < ROUNDS; round++) {
    for (let i = 0; i < rows.length; i++) {
      // Mixed, so that no text is learnt in one go, and the same each time.
      const at = (i * 7919 + round * 104729) % rows.length
      const row = rows[at]!
      const share = shareOf(row.length)
      const sum = usual + share * row.reduce((sum, id) => sum + weights[id]!, 0)
      const miss = 1 / (1 + Math.exp(-sum)) - Number(examples[at]!.isStop)
      usual -= 0.02 * miss
      for (const id of row) {
        moved[id]! += (miss * share) ** 2
        weights[id]! -= STEP * miss * share / Math.sqrt(moved[id]!)
      }
    }
  }
  return [{ bit: '', spot: 'anywhere', weight: usual }, ...bits.map((name, id) => {
    const [spot, bit] = name.split(' ') as [Spot, string]
    return { bit, spot, weight: weights[id]! }
  })]
}
