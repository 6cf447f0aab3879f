import type { Asker, FairLine } from './fairLine'
import { fork } from 'node:child_process'
import cluster from 'node:cluster'
import process from 'node:process'

// What takes long is done beside: by a process of its own, one of each kind for all that serve. So these go on
// answering, its line is everybody's, and whoever asks finds it warm.

interface Order { file: string, job: unknown, who: Asker['who'] }
interface Numbered extends Order { id: number }
interface Answer { id: number, result?: unknown, fault?: string }

/** In ms: who hasn't been asked for so long ends, and gives its memory back. */
const IDLE = 60_000
/** In ms: a job that takes longer would keep others waiting. */
const LONGEST = 120_000

/** Passes orders on to another process, and settles each when its answer comes. */
function passTo(send: (order: Numbered) => void) {
  const underWay = new Map<number, (answer: Answer) => void>()
  let last = 0
  return {
    order: (order: Order) => new Promise<unknown>((resolve, reject) => {
      const id = ++last
      underWay.set(id, ({ result, fault }) => fault === undefined ? resolve(result) : reject(new Error(fault)))
      send({ ...order, id })
    }),
    /** Tells whether others are still under way. */
    settle(answer: Answer): boolean {
      underWay.get(answer.id)?.(answer)
      underWay.delete(answer.id)
      return underWay.size > 0
    },
    giveUp: () => underWay.forEach((settle, id) => settle({ id, fault: 'The process beside has ended' })),
  }
}

function answer(id: number, result: Promise<unknown>, send: (answer: Answer) => void) {
  result.then(result => send({ id, result }), (error: Error) => send({ id, fault: error.message }))
}

const atWork = new Map<string, (order: Order) => Promise<unknown>>()

function hire(file: string) {
  const child = fork(file, { execArgv: ['--import', 'tsx'], serialization: 'advanced' })
  // Whoever has just ended takes nothing any more, and says so by 'exit'.
  const { order, settle, giveUp } = passTo(order => child.send(order, () => {}))
  let idle: NodeJS.Timeout | undefined

  function ask(what: Order) {
    clearTimeout(idle)
    return order(what)
  }
  function end() {
    if (atWork.get(file) === ask)
      atWork.delete(file)
    child.kill()
  }
  function lost() {
    end()
    giveUp()
  }
  child.on('message', (answer: Answer) => {
    if (!settle(answer))
      idle = setTimeout(end, IDLE).unref()
  })
  child.once('exit', lost)
  child.once('error', lost)
  child.unref()
  child.channel?.unref()
  atWork.set(file, ask)
  return ask
}

const askHere = (order: Order) => (atWork.get(order.file) ?? hire(order.file))(order)

/** One of several processes that serve asks the first, which has started them. */
function askFirst() {
  const { order, settle } = passTo(order => process.send!(order))
  process.on('message', settle)
  return order
}

const ask = cluster.isWorker ? askFirst() : askHere

/** What the first of several processes does for the others. */
export function askForOthers(): void {
  cluster.setupPrimary({ serialization: 'advanced' })
  cluster.on('message', (other, { id, ...order }: Numbered) => answer(id, askHere(order), answer => other.process.send(answer, () => {})))
}

/** Has a job done by the file that does this kind, with `workBeside`. */
export function beside<Job, Result>(file: string) {
  return (job: Job, who: Asker['who'] = '') => ask({ file, job, who }) as Promise<Result>
}

/** The other end: does the jobs of its kind, and ends with whoever started it. */
export function workBeside<Job, Result>(inTurn: FairLine, work: (job: Job) => Promise<Result>): void {
  process.on('message', ({ id, job, who }: Numbered) => answer(id, inTurn({ who }, async () => {
    const tooLong = setTimeout(() => process.exit(1), LONGEST)
    return work(job as Job).finally(() => clearTimeout(tooLong))
  }), answer => process.send!(answer)))
  process.on('disconnect', () => process.exit())
}
