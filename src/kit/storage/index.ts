import type { Stored } from './keys'
import { bigStorage } from './big'
import { storage } from './small'

export { bigStorage } from './big'
export type { BigStored, Stored } from './keys'
export { createStorage, storage } from './small'

/** All that the phone keeps, as one text, to find out whether it speaks of something; nothing when it can't be read now. */
export async function keptTexts(): Promise<string | undefined> {
  const big = await bigStorage.texts()
  return big && [...storage.keys().map(key => JSON.stringify(storage.get(key as keyof Stored))), ...big].join()
}
