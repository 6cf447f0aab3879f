import type { PageQuery, Stored } from '@/kit'
import { push, storage, usePage } from '@/kit'

/**
 * Opens a page on which something is picked, and answers what it left under the given key when the user
 * comes back: nothing when he changed his mind. Only the page that asked takes it.
 */
export function usePick() {
  const { hooks } = usePage()

  return async <Key extends keyof Stored>(key: Key, path: string, query?: PageQuery): Promise<Stored[Key] | undefined> => {
    storage.remove(key)
    const back = new Promise<void>((resolve) => {
      const shown = () => {
        hooks.show.delete(shown)
        resolve()
      }
      hooks.show.add(shown)
    })
    if (!await push(path, query))
      return undefined
    await back
    const picked = storage.get(key)
    storage.remove(key)
    return picked || undefined
  }
}
