import type { Entry } from '../names'
import type { Aim, Digest } from './digest'
import { Worker } from 'node:worker_threads'

/** Reading a note of this length takes a tenth of a second; longer ones would hold up everybody else. */
export const LONG = 10_000

/** Notes so long are rare: without one for a while, the thread ends. */
const IDLE = 60_000

export interface Order { id: number, text: string, aim: Aim, more: readonly Entry[] }
export type Answer = { id: number, digest: Digest } | { id: number, error: string }

interface Promised { resolve: (digest: Digest) => void, reject: (error: Error) => void }

let thread: Worker | undefined
let count = 0
let rest: NodeJS.Timeout | undefined
const promised = new Map<number, Promised>()

function start(): Worker {
  const worker = new Worker(new URL('./thread.mjs', import.meta.url), { execArgv: [] })
  worker.on('message', (answer: Answer) => {
    const { resolve, reject } = promised.get(answer.id)!
    promised.delete(answer.id)
    if ('digest' in answer)
      resolve(answer.digest)
    else
      reject(new Error(answer.error))
    if (!promised.size) {
      worker.unref()
      rest = setTimeout(() => {
        thread = undefined
        void worker.terminate()
      }, IDLE).unref()
    }
  })
  const end = (error: Error) => {
    if (thread !== worker)
      return
    thread = undefined
    promised.forEach(({ reject }) => reject(error))
    promised.clear()
  }
  worker.on('error', end)
  worker.on('exit', () => end(new Error('The reading thread ended')))
  return worker
}

/** Reads the note in a thread of its own. */
export function digestBeside(text: string, aim: Aim, more: readonly Entry[] = []): Promise<Digest> {
  clearTimeout(rest)
  thread ??= start()
  thread.ref()
  const order: Order = { id: ++count, text, aim, more }
  return new Promise((resolve, reject) => {
    promised.set(order.id, { resolve, reject })
    thread!.postMessage(order)
  })
}
