/** Whoever asks the same again has the same answer, and no second search for it. */
export function remembering<Key, Result>(answer: (key: Key) => Result): (key: Key) => Result {
  const known = new Map<Key, Result>()
  return (key) => {
    if (!known.has(key))
      known.set(key, answer(key))
    return known.get(key)!
  }
}

/** All that goes by the same key, together. */
export function grouped<Key, Value>(pairs: Iterable<readonly [Key, Value]>): Map<Key, Value[]> {
  const groups = new Map<Key, Value[]>()
  for (const [key, value] of pairs)
    groups.get(key)?.push(value) ?? groups.set(key, [value])
  return groups
}
