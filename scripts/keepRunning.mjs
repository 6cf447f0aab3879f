import { spawn } from 'node:child_process'
import process from 'node:process'
import { passStops } from './passStops.mjs'
import '../server/unreadLog.mjs'

/** In seconds: the pause before the first new start, and the longest. */
const [FIRST, LONGEST] = [1, 60]

/**
 * Runs a server that says "up" once it serves, and starts it again when it ends by itself, after a pause that doubles
 * from one time to the next. Ends with it when it was told to end, or has never come up: later it may have to wait for room on the disk.
 */
export function keepRunning(args, pause = FIRST, isUp = false) {
  const server = spawn(process.execPath, args, { stdio: ['inherit', 'inherit', 'inherit', 'ipc'] })
  const began = Date.now()
  const wasTold = passStops(server)
  server.on('message', message => isUp ||= message === 'up')
  server.on('exit', (code, signal) => {
    if (wasTold() || code === 0 || !isUp)
      return process.exit(code ?? 1)
    // Whatever ran for long has got over the last time.
    const wait = Date.now() - began > 1000 * LONGEST * 10 ? FIRST : pause
    console.error(`The server has ended by itself (${signal ?? `code ${code}`}). It starts again in ${wait} s.`)
    setTimeout(keepRunning, 1000 * wait, args, Math.min(LONGEST, 2 * wait), isUp)
  })
}
