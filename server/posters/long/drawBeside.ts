import type { Drawn, Job } from './artist'
import { fork } from 'node:child_process'
import { join } from 'node:path'

/** In ms: the process that draws ends when nobody has asked for so long, and gives its memory back. */
const IDLE = 60_000
/** In ms: a plan that takes longer would keep others waiting. */
const LONGEST = 120_000

let artist: ReturnType<typeof start> | undefined

function start() {
  const child = fork(join(import.meta.dirname, 'artist.ts'), { execArgv: ['--import', 'tsx'], serialization: 'advanced' })
  /** What is being drawn, by the path where it goes. */
  const drawings = new Map<string, (fault?: string) => void>()
  let idle: NodeJS.Timeout | undefined

  function end() {
    if (artist?.child === child)
      artist = undefined
    child.kill()
  }
  child.on('message', ({ path, fault }: Drawn) => drawings.get(path)?.(fault))
  child.once('exit', () => {
    end()
    drawings.forEach(settle => settle('The process that draws has ended'))
  })
  child.unref()
  child.channel?.unref()

  function draw(job: Job): Promise<void> {
    clearTimeout(idle)
    const tooLong = setTimeout(end, LONGEST)
    return new Promise<void>((resolve, reject) => {
      drawings.set(job.path, fault => fault ? reject(new Error(fault)) : resolve())
      child.send(job)
    }).finally(() => {
      clearTimeout(tooLong)
      drawings.delete(job.path)
      idle = drawings.size ? undefined : setTimeout(end, IDLE).unref()
    })
  }
  return { child, draw }
}

/** Has a plan drawn in a process of its own: this one goes on answering meanwhile. */
export function drawBeside(job: Job): Promise<void> {
  artist ??= start()
  return artist.draw(job)
}
