import type { Buffer } from 'node:buffer'
import type { ChildProcess } from 'node:child_process'
import type { Settings } from '../../settings'
import type { Drawn, Job } from './artist'
import { fork } from 'node:child_process'
import { createHash, randomUUID } from 'node:crypto'
import { once } from 'node:events'
import { mkdir, readdir, readFile, rm } from 'node:fs/promises'
import { join, resolve } from 'node:path'
import { keptFiles } from '../../pictures/keptFiles'
import { queue } from '../../pictures/queue'

/** The process that draws ends when nobody has asked for so long, and gives its memory back. */
const IDLE = 60_000
/** A plan that takes longer would keep all others waiting. */
const LONGEST = 120_000

/** Draws in a process of its own: this one goes on answering meanwhile. One picture at a time. */
function artist() {
  const inTurn = queue(1)
  let child: ChildProcess | undefined
  let end: NodeJS.Timeout | undefined

  function start() {
    const started = fork(join(import.meta.dirname, 'artist.ts'), { execArgv: ['--import', 'tsx'], serialization: 'advanced' })
    started.once('exit', () => child = undefined)
    started.unref()
    started.channel?.unref()
    return started
  }

  async function ask(job: Job): Promise<void> {
    clearTimeout(end)
    child ??= start()
    const over = new AbortController()
    const tooLong = setTimeout(() => child?.kill(), LONGEST)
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
      end = setTimeout(() => child?.kill(), IDLE).unref()
    }
  }
  return { inTurn, ask }
}

/** Whole plans as one tall picture each, for chats: drawn once, and kept until the plan changes. */
export function longPictures({ dataFolder }: Pick<Settings, 'dataFolder'>) {
  const folder = join(dataFolder, 'long')
  const keep = keptFiles(folder)
  const { inTurn, ask } = artist()

  /** The days are read by the one who draws them first. */
  return async (plan: Job['plan'], readDays: () => Promise<Buffer>): Promise<Buffer> => {
    const name = `${plan.id}-${createHash('sha256').update(JSON.stringify(plan)).digest('hex').slice(0, 24)}.jpg`
    return keep(name, () => inTurn(async () => {
      const outdated = (await readdir(folder).catch(() => [])).filter(file => file.startsWith(`${plan.id}-`))
      await Promise.all(outdated.map(file => rm(join(folder, file), { force: true })))
      const path = resolve(folder, `.${randomUUID()}`)
      await mkdir(folder, { recursive: true })
      try {
        await ask({ dataFolder, plan, content: await readDays(), path })
        return await readFile(path)
      }
      finally {
        await rm(path, { force: true })
      }
    }))
  }
}
