import { openTable } from '../database'

const prefix = 'local://'

/** Paths begin with their time, so that their order is their age. */
export const firstPathOf = (time: number) => prefix + time.toString(36)

export function newPath(extension: string) {
  return `${firstPathOf(Date.now())}${Math.random().toString(36).slice(2, 8)}.${extension}`
}

export const isLocal = (path: string) => path.startsWith(prefix)

const inStore = openTable('files')

export const readFile = async (path: string) => (await inStore<Blob | undefined>(table => table.get(path)))?.result
/** Surely: a file that can't be read now may be there all the same. */
export const isMissing = async (path: string) => !globalThis.indexedDB || (await inStore(table => table.count(path)))?.result === 0
export const writeFile = async (path: string, file: Blob) => !!await inStore(table => table.put(file, path))
export const removeFile = (path: string) => inStore(table => table.delete(path))
export const listFiles = async () => (await inStore(table => table.getAllKeys()))?.result.map(String) ?? []
