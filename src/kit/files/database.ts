import { openTable } from '../database'

/** Files nobody asked for in this time are gone after the next start. */
const keepingTime = 30 * 24 * 3600 * 1000

const prefix = 'local://'

/** Paths begin with their time, so that their order is their age. */
export function newPath(extension: string) {
  return `${prefix}${Date.now().toString(36)}${Math.random().toString(36).slice(2, 8)}.${extension}`
}

export const isLocal = (path: string) => path.startsWith(prefix)

const inFiles = openTable('files')
let tidy = false

const inStore: typeof inFiles = (step) => {
  if (!tidy) {
    tidy = true
    void inFiles(table => table.delete(IDBKeyRange.upperBound(prefix + (Date.now() - keepingTime).toString(36))))
  }
  return inFiles(step)
}

export const readFile = async (path: string) => (await inStore<Blob | undefined>(table => table.get(path)))?.result
/** Surely: a file that can't be read now may be there all the same. */
export const isMissing = async (path: string) => !globalThis.indexedDB || (await inStore(table => table.count(path)))?.result === 0
export const writeFile = async (path: string, file: Blob) => !!await inStore(table => table.put(file, path))
export const removeFile = (path: string) => inStore(table => table.delete(path))
export const removeFiles = () => inStore(table => table.clear())
