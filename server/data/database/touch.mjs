import { utimesSync } from 'node:fs'
import { workerData } from 'node:worker_threads'

// Shows that the holder of a folder is there, until his file isn't: see lockFolder.mjs.

setInterval(() => {
  const now = new Date()
  try {
    utimesSync(workerData, now, now)
  }
  catch (error) {
    if (error.code === 'ENOENT')
      throw error
  }
}, 2000)
