/*
 * Each message is digested on this worker thread and answered once under its own id, a failure
 * with its message.
 */
import type { Answer, Order } from './beside'
import { parentPort } from 'node:worker_threads'
import { digest } from './digest'

parentPort!.on('message', ({ id, text, aim, more }: Order) => {
  const answer = (): Answer => {
    try {
      return { id, digest: digest(text, aim, more) }
    }
    catch (error) {
      return { id, error: (error as Error).message }
    }
  }
  parentPort!.postMessage(answer())
})
