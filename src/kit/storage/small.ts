import type { Stored } from './keys'

/**
 * Keeps values as JSON, so that types survive and nobody shares an object with the store.
 * What the browser won't take (store full or forbidden) is held in memory for this visit.
 */
export function createStorage(backing?: () => Storage) {
  const held = new Map<string, string>()

  function onPhone<Result>(use: (store: Storage) => Result): Result | undefined {
    try {
      return backing && use(backing())
    }
    catch {
      return undefined
    }
  }

  function get<Key extends keyof Stored>(key: Key): Stored[Key] | '' {
    const text = held.get(key) ?? onPhone(store => store.getItem(key))
    try {
      return text ? JSON.parse(text) : ''
    }
    catch {
      return ''
    }
  }

  /** Whether the value will still be there after a reload. */
  function set<Key extends keyof Stored>(key: Key, value: Stored[Key]): boolean {
    const text = JSON.stringify(value)
    if (text === undefined) {
      remove(key)
      return true
    }
    const kept = onPhone((store) => {
      store.setItem(key, text)
      return true
    })
    if (kept) {
      held.delete(key)
      return true
    }
    held.set(key, text)
    // The older value must not come back after a reload.
    onPhone(store => store.removeItem(key))
    return false
  }

  function remove(key: keyof Stored) {
    held.delete(key)
    onPhone(store => store.removeItem(key))
  }

  function keys(): string[] {
    return [...new Set([...held.keys(), ...onPhone(store => Object.keys(store)) ?? []])]
  }

  function clear() {
    held.clear()
    onPhone(store => store.clear())
  }

  return { get, set, remove, keys, clear }
}

export const storage = createStorage(() => localStorage)
