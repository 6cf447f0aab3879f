import { createQueue } from './queue'

type Step<Result> = (table: IDBObjectStore) => IDBRequest<Result>

/**
 * The one table of a database of the browser's, which has the same name. Steps are done one after the other.
 * Phones close databases while the app rests: what fails is tried once more on a database that is opened anew.
 *
 * A step answers when the browser has really written; nothing when it can't now, which says nothing of what is stored.
 */
export function openTable(name: string) {
  let database: Promise<IDBDatabase> | undefined
  const inTurn = createQueue()

  function open(): Promise<IDBDatabase> {
    return new Promise((resolve, reject) => {
      const opening = indexedDB.open(name, 1)
      opening.onupgradeneeded = () => opening.result.createObjectStore(name)
      opening.onsuccess = () => resolve(opening.result)
      opening.onerror = () => reject(opening.error)
    })
  }

  async function take<Result>(step: Step<Result>): Promise<{ result: Result }> {
    database ??= open()
    try {
      const transaction = (await database).transaction(name, 'readwrite')
      const request = step(transaction.objectStore(name))
      // A page that is just closing doesn't get round to it by itself.
      transaction.commit()
      await new Promise<void>((resolve, reject) => {
        // Private tabs of some browsers refuse files, and complete all the same.
        transaction.oncomplete = () => request.error ? reject(request.error) : resolve()
        transaction.onabort = () => reject(transaction.error)
      })
      return { result: request.result }
    }
    catch (reason) {
      database = undefined
      throw reason
    }
  }

  return <Result>(step: Step<Result>): Promise<{ result: Result } | undefined> =>
    inTurn(() => take(step).catch(() => take(step)).catch(() => undefined))
}
