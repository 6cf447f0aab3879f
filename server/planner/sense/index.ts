import type { Said } from '../roles/said'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { eachBit, shareOf, spots } from './wording'

/** How likely somebody goes to a place, by what is said of it: above 0 he rather does. */
export type Sense = (said: Said) => number

type Weights = Map<string, Record<string, number>>

function read(texts: string): Weights {
  const lines = readFileSync(join(import.meta.dirname, `${texts}.tsv`), 'utf8').trimEnd().split('\n')
  return new Map(lines.map((line) => {
    const [bit, ...weights] = line.split('\t')
    return [bit!, Object.fromEntries(spots.flatMap((spot, i) => weights[i] ? [[spot, Number(weights[i])]] : []))]
  }))
}

/** The weights were learnt from texts in which the places are marked (`npm run learn`); what is said adds up. */
function senseOf(texts: 'notes' | 'wishes'): Sense {
  let weights: Weights | undefined
  return (said) => {
    weights ??= read(texts)
    let sum = 0
    let count = 0
    eachBit(said, (bit, ...spots) => {
      const known = weights!.get(bit)
      for (const spot of spots) {
        const weight = known?.[spot]
        if (weight !== undefined) {
          sum += weight
          count++
        }
      }
    })
    return weights.get('')!.anywhere! + sum * shareOf(count)
  }
}

export const noteSense = senseOf('notes')
export const wishSense = senseOf('wishes')
