import type { Settings } from '../settings'
import type { Database } from './database'
import { dropLongPictures } from '../posters/long'
import { mayTry } from './access/attempts'
import { forgetSent } from './once'
import { leaveAgain } from './people/closing'
import { nameProvinces } from './plans/provinces'
import { keepShop } from './shop/keepShop'
import { removeLeftFiles } from './uploads/leftFiles'

interface Task {
  /** Seconds from one time to the next. */
  every: number
  /** Long ones end early when the signal comes. */
  run: (db: Database, settings: Settings, signal: AbortSignal) => Promise<void>
}

const HOURS = 3600

/** What is done without anybody asking for it. */
const tasks: Record<string, Task> = {
  'The shop': { every: 15, run: keepShop },
  'Leaving accounts': { every: 60, run: db => leaveAgain(db) },
  'Provinces of plans': { every: 60, run: (db, _, signal) => nameProvinces(db, signal) },
  'Long pictures': { every: HOURS, run: (_, settings) => dropLongPictures(settings) },
  'Left files': {
    every: 600,
    async run(db, settings, signal) {
      // One process is enough.
      if (!await mayTry(db, 'left files', 1, 6 * HOURS))
        return
      await forgetSent(db)
      await removeLeftFiles(db, settings, signal)
    },
  },
}

/** Has the tasks done at their times. Several processes may do it at once. Answers how to stop. */
export function startClock(db: Database, settings: Settings): () => Promise<void> {
  const stopping = new AbortController()
  const running = new Map<string, Promise<void>>()
  const timers = Object.entries(tasks).map(([name, { every, run }]) => setInterval(() => {
    if (!running.has(name))
      running.set(name, run(db, settings, stopping.signal).catch(error => console.error(`${name}:`, error.message)).finally(() => running.delete(name)))
  }, every * 1000).unref())
  return async () => {
    timers.forEach(clearInterval)
    stopping.abort()
    await Promise.all(running.values())
  }
}
