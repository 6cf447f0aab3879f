interface Known<Key, Result> { get: (key: Key) => Result | undefined, has: (key: Key) => boolean, set: (key: Key, result: Result) => unknown }

/** Whoever asks the same again has the same answer, and no second search for it. */
export function remembering<Key, Result>(answer: (key: Key) => Result, known: Known<Key, Result> = new Map()): (key: Key) => Result {
  return (key) => {
    let result = known.get(key)
    if (result === undefined && !known.has(key))
      known.set(key, result = answer(key))
    return result!
  }
}

/** The same for two things, as long as there are both of them. */
export function rememberingBoth<One extends object, Result>(answer: (one: One, other: One) => Result): (one: One, other: One) => Result {
  const known = new WeakMap<One, WeakMap<One, Result>>()
  return (one, other) => {
    let answers = known.get(one)
    if (!answers)
      known.set(one, answers = new WeakMap())
    let result = answers.get(other)
    if (result === undefined)
      answers.set(other, result = answer(one, other))
    return result
  }
}

/** All that goes by the same key, together. */
export function grouped<Key, Value>(pairs: Iterable<readonly [Key, Value]>): Map<Key, Value[]> {
  const groups = new Map<Key, Value[]>()
  for (const [key, value] of pairs)
    groups.get(key)?.push(value) ?? groups.set(key, [value])
  return groups
}
