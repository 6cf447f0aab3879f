import type { ChildProcess } from 'node:child_process'
import type { Drawn, Job } from './artist'
import { fork } from 'node:child_process'
import { once } from 'node:events'
import { join } from 'node:path'
import { staff } from '../../staff'

/** In ms: a plan that takes longer would keep others waiting. */
const LONGEST = 120_000

async function start(): Promise<ChildProcess> {
  const child = fork(join(import.meta.dirname, 'artist.ts'), { execArgv: ['--import', 'tsx'], serialization: 'advanced' })
  child.unref()
  child.channel?.unref()
  return child
}

const lend = staff(start, child => child.kill())

/** Has a plan drawn by a process of its own: this one goes on answering meanwhile. */
export function drawBeside(job: Job): Promise<void> {
  return lend(async (child) => {
    const over = new AbortController()
    const tooLong = setTimeout(() => child.kill(), LONGEST)
    try {
      const answer = once(child, 'message', over) as Promise<[Drawn]>
      const died = once(child, 'exit', over).then((): never => {
        throw new Error('The process that draws has ended')
      })
      child.send(job)
      const [{ fault }] = await Promise.race([answer, died])
      if (fault)
        throw new Error(fault)
    }
    finally {
      over.abort()
      clearTimeout(tooLong)
    }
  })
}
