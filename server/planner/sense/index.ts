import type { Place, Said } from './said'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { toldOf } from './said'
import { eachBit, shareOf, spots } from './wording'

type Weights = Map<string, Record<string, number>>

function read(texts: string): Weights {
  const lines = readFileSync(join(import.meta.dirname, `${texts}.tsv`), 'utf8').trimEnd().split('\n')
  return new Map(lines.map((line) => {
    const [bit, ...weights] = line.split('\t')
    return [bit!, Object.fromEntries(spots.flatMap((spot, i) => weights[i] ? [[spot, Number(weights[i])]] : []))]
  }))
}

/** How likely somebody goes to a place, by what is said of it: what speaks for it and against it adds up. Above 0 he rather does. */
function likely(said: Said, weights: Weights): number {
  let sum = 0
  let count = 0
  eachBit(said, (bit, ...spots) => {
    const known = weights.get(bit)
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

/** So unlikely, a place is no stop. */
const DOUBT = -0.5

/** Tells the places of a text where somebody doesn't go. The weights were learnt from texts in which these are marked (`npm run learn`). */
function senseOf(texts: 'notes' | 'wishes') {
  let weights: Weights | undefined
  return <P extends Place>(text: string, places: readonly P[], doubt = DOUBT): Set<P> => {
    weights ??= read(texts)
    return new Set(toldOf(text, places).flatMap(({ chain, said }) => likely(said, weights!) < doubt ? chain : []))
  }
}

export const refusedInNote = senseOf('notes')
export const refusedInWish = senseOf('wishes')
