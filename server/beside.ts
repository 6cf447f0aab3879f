import type { ChildProcess } from 'node:child_process'
import type { Asker } from './fairLine'
import { fork } from 'node:child_process'
import cluster from 'node:cluster'
import process from 'node:process'
import { fairLine } from './fairLine'

// What takes long is done beside: by processes of their own, for all that serve. So these go on answering, the line is
// everybody's, and whoever asks finds somebody warm. Each does one job at a time: one that ends or blocks it is nobody else's trouble.

interface Order { file: string, job: unknown, who: Asker['who'], longest: number }
interface Answer { result?: unknown, fault?: string }

/** So many jobs of a kind are done at a time, each by its own process. */
const PLACES = 2
/** In ms: who hasn't been asked for so long ends, and gives its memory back. */
const IDLE = 60_000
/** In ms: a job that takes longer ends with its process, where its kind has no limit of its own. */
const LONGEST = 120_000

function resultOf({ result, fault }: Answer): unknown {
  if (fault !== undefined)
    throw new Error(fault)
  return result
}

const answerOf = (result: Promise<unknown>): Promise<Answer> => result.then(result => ({ result }), (error: Error) => ({ fault: error.message }))

/** Has one job done. */
type Helper = (job: unknown, longest: number) => Promise<unknown>

/** Those who do the jobs of a kind, and which of them have none. */
interface Office { file: string, all: Set<Helper>, resting: Set<Helper> }

const staff = new Set<ChildProcess>()
// Whoever is busy wouldn't notice that the others have ended.
process.on('exit', () => staff.forEach(child => child.kill('SIGKILL')))

/** Starts a process for jobs of a kind. */
function hire({ file, all, resting }: Office): Helper {
  const child = fork(file, { execArgv: ['--import', 'tsx'], serialization: 'advanced' })
  staff.add(child)
  child.unref()
  child.channel?.unref()
  let settle = (_: Answer) => {}
  let timer: NodeJS.Timeout | undefined

  function endAfter(time: number) {
    clearTimeout(timer)
    timer = setTimeout(end, time).unref()
  }
  function rest() {
    resting.add(help)
    endAfter(IDLE)
  }
  function end() {
    clearTimeout(timer)
    all.delete(help)
    resting.delete(help)
    staff.delete(child)
    child.kill('SIGKILL')
    settle({ fault: 'The process beside has ended' })
  }
  async function help(job: unknown, longest: number) {
    resting.delete(help)
    endAfter(longest)
    return resultOf(await new Promise((resolve) => {
      settle = resolve
      // Whoever has just ended takes nothing any more, and says so by 'exit'.
      child.send({ job }, () => {})
    }))
  }
  child.on('message', (answer: Answer) => {
    if (!staff.has(child))
      return
    rest()
    settle(answer)
  })
  child.once('exit', end)
  child.once('error', end)
  all.add(help)
  rest()
  return help
}

/** The line of a kind, with those who do its jobs. */
function openOffice(file: string) {
  const inTurn = fairLine({ places: PLACES })
  const office: Office = { file, all: new Set(), resting: new Set() }
  return ({ job, who, longest }: Order) => inTurn({ who }, async () => {
    const [help = hire(office)] = office.resting
    try {
      return await help(job, longest)
    }
    finally {
      // Whoever asks while one is busy finds another who has started already.
      if (office.all.size < PLACES)
        hire(office)
    }
  })
}

const offices = new Map<string, ReturnType<typeof openOffice>>()

function askHere(order: Order): Promise<unknown> {
  const office = offices.get(order.file) ?? openOffice(order.file)
  offices.set(order.file, office)
  return office(order)
}

/** One of several processes that serve asks the first, which has started them. */
function askFirst() {
  const underWay = new Map<number, (answer: Answer) => void>()
  let last = 0
  process.on('message', ({ id, ...answer }: Answer & { id: number }) => {
    underWay.get(id)?.(answer)
    underWay.delete(id)
  })
  return (order: Order) => new Promise<Answer>((resolve) => {
    underWay.set(++last, resolve)
    process.send!({ ...order, id: last })
  }).then(resultOf)
}

const ask = cluster.isWorker ? askFirst() : askHere

/** What the first of several processes does for the others. */
export function askForOthers(): void {
  cluster.setupPrimary({ serialization: 'advanced' })
  cluster.on('message', async (other, { id, ...order }: Order & { id: number }) => {
    if (!order.file)
      return
    const answer = await answerOf(askHere(order))
    other.process.send({ id, ...answer }, () => {})
  })
}

/** Has a job done by the file that does this kind, with `workBeside`. */
export function beside<Job, Result>(file: string, longest = LONGEST) {
  return (job: Job, who: Asker['who'] = '') => ask({ file, job, who, longest }) as Promise<Result>
}

/** The other end: does the jobs of its kind, one after the other, and ends with whoever started it. */
export function workBeside<Job, Result>(work: (job: Job) => Promise<Result>): void {
  process.on('message', async ({ job }: { job: Job }) => process.send!(await answerOf(work(job))))
  process.on('disconnect', () => process.exit())
  // Whoever ends all at once leaves it to the server to end what is under way.
  for (const signal of ['SIGINT', 'SIGTERM'])
    process.on(signal, () => {})
  // Whoever started this one may have ended while it did.
  if (!process.connected)
    process.exit()
}
