/*
 * Answers a job with its process id, unless the job throws, exits or blocks first.
 */
import process from 'node:process'
import { setTimeout as sleep } from 'node:timers/promises'
import { workBeside } from '../beside'

/** What can happen to a process that works beside the others. */
export type OddJob = 'tell' | 'rest' | 'fail' | 'end' | 'hang' | 'stop'

workBeside(async (job: OddJob) => {
  if (job === 'rest')
    await sleep(300)
  if (job === 'stop') {
    process.kill(process.pid, 'SIGINT')
    process.kill(process.pid, 'SIGTERM')
    await sleep(100)
  }
  if (job === 'fail')
    throw new Error('It can\'t be done')
  if (job === 'end')
    process.exit(1)
  // The cell holds the expected 0 and nobody else can wake it, so the whole thread blocks for
  // good.
  if (job === 'hang')
    Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0)
  return process.pid
})
