export { bigStorage } from './big'
export type { Stored } from './keys'
export { createStorage, storage } from './small'
