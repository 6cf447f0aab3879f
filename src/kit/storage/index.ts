import type { Stored } from './keys'
import { bigStorage } from './big'
import { createStorage, storage } from './small'

export { bigStorage } from './big'
export type { BigStored, Stored } from './keys'
export { createStorage, storage } from './small'

/** What pages were opened with: they come back with it as long as their window is there. */
const visit = createStorage(() => sessionStorage)

/** All that the phone keeps, as one text, to find out whether it speaks of something; nothing when it can't be read now. */
export async function keptTexts(): Promise<string | undefined> {
  const big = await bigStorage.texts()
  return big && [...[storage, visit].flatMap(store => store.keys().map(key => JSON.stringify(store.get(key as keyof Stored)))), ...big].join()
}
