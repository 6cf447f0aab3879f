import type { Settings } from '../settings'
import { resolve } from 'node:path'

/** Our own store's files. */
export const uploadFolder = ({ dataFolder }: Settings) => resolve(dataFolder, 'store')

/** As the store names its objects: a month, then digits. */
const objectKey = /^\d{6}\/[\da-f]{24}\.\w{2,5}$/

/** The key of an uploaded file, from an address below the store's; undefined for anything else that an address can say. */
export function keyBelow(prefix: string, address: string): string | undefined {
  const key = address.startsWith(prefix) ? address.slice(prefix.length).split('?')[0]! : ''
  return objectKey.test(key) ? key : undefined
}

/** The same as a file, when it lies in our own store. */
export function uploadAt(settings: Settings, address: string): string | undefined {
  const key = keyBelow('/store/', address)
  return key && resolve(uploadFolder(settings), key)
}
