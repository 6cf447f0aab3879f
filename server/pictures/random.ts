import { hash } from '../chance'

/** Numbers that look random and are always the same for the same seed. */
export interface Random {
  (): number
  between: (low: number, high: number) => number
  whole: (low: number, high: number) => number
  /** One of a list that is never empty. */
  pick: <T>(list: readonly T[]) => T
  chance: (share: number) => boolean
}

export function seeded(seed: string): Random {
  let state = hash(seed)
  const next = () => {
    state = (state + 0x6D2B79F5) | 0
    let t = Math.imul(state ^ (state >>> 15), 1 | state)
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296
  }
  const between = (low: number, high: number) => low + (high - low) * next()
  return Object.assign(next, {
    between,
    whole: (low: number, high: number) => Math.floor(between(low, high + 1)),
    pick: <T>(list: readonly T[]) => list[Math.floor(next() * list.length)] as T,
    chance: (share: number) => next() < share,
  })
}
