import { isSame } from './same'

type Ids = readonly string[]

/** The ids of both lists, in the order of the first; what stands in the second alone comes behind the one that it follows there. */
export function joined(order: Ids, other: Ids): string[] {
  const known = new Set(order)
  /** What follows each, and what stands before all. */
  const behind = new Map<string, string[]>()
  const first: string[] = []
  let list = first
  for (const id of other) {
    if (known.has(id))
      behind.set(id, list = [])
    else
      list.push(id)
  }
  return [...first, ...order.flatMap(id => [id, ...behind.get(id) ?? []])]
}

/** Whether what stands in both lists follows each other in another way. */
export function isReordered(before: Ids, after: Ids): boolean {
  const [old, now] = [new Set(before), new Set(after)]
  return !isSame(before.filter(id => now.has(id)), after.filter(id => old.has(id)))
}
