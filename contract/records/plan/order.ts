import { isSame } from './same'

type Ids = readonly string[]

/** The ids of both lists, in the order of the first; what stands in the second alone comes behind the one that it follows there. */
export function joined(order: Ids, other: Ids): string[] {
  const all = [...order]
  const known = new Set(order)
  other.forEach((id, at) => {
    if (!known.has(id))
      all.splice(at ? all.indexOf(other[at - 1]!) + 1 : 0, 0, id)
  })
  return all
}

/** Whether what stands in both lists follows each other in another way. */
export function isReordered(before: Ids, after: Ids): boolean {
  const [old, now] = [new Set(before), new Set(after)]
  return !isSame(before.filter(id => now.has(id)), after.filter(id => old.has(id)))
}
