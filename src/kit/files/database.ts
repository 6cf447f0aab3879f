/** Files nobody asked for in this time are gone after the next start. */
const keepingTime = 30 * 24 * 3600 * 1000

const prefix = 'local://'

/** Paths begin with their time, so that their order is their age. */
export function newPath(extension: string) {
  return `${prefix}${Date.now().toString(36)}${Math.random().toString(36).slice(2, 8)}.${extension}`
}

export const isLocal = (path: string) => path.startsWith(prefix)

function settled<Result>(request: IDBRequest<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
}

async function openDatabase(): Promise<IDBDatabase> {
  const opening = indexedDB.open('files', 1)
  opening.onupgradeneeded = () => opening.result.createObjectStore('files')
  const database = await settled(opening)
  const oldest = prefix + (Date.now() - keepingTime).toString(36)
  database.transaction('files', 'readwrite').objectStore('files').delete(IDBKeyRange.upperBound(oldest))
  return database
}

let database: Promise<IDBDatabase> | undefined

/** Undefined when the browser keeps no files (private windows, a full disk). */
async function inStore<Result>(act: (store: IDBObjectStore) => IDBRequest<Result>): Promise<Result | undefined> {
  try {
    database ??= openDatabase()
    return await settled(act((await database).transaction('files', 'readwrite').objectStore('files')))
  }
  catch {
    return undefined
  }
}

export const readFile = (path: string) => inStore<Blob | undefined>(store => store.get(path))
export const writeFile = async (path: string, file: Blob) => await inStore(store => store.put(file, path)) === path
export const removeFile = (path: string) => inStore(store => store.delete(path))
export const removeFiles = () => inStore(store => store.clear())
