export interface Asker {
  /** A user's id, or the address of whoever is signed out. */
  who: number | string
  /** Ends when he hangs up: nobody works for him then, unless another waits for the same. */
  signal?: AbortSignal
}

export interface Turn extends Asker {
  /** The name of what several may wait for: it is made once, for all of them. */
  same?: string
}

interface Shape {
  /** So many jobs run at a time: two at least, where one can take over 2 s. */
  places: number
  /** So many of them are one person's. */
  each?: number
  /** In ms: after each job its place stays empty for so long, and everybody else has the processor. */
  rest?: number
}

interface Waiting extends Turn {
  job: () => Promise<unknown>
  take: (result: Promise<unknown>) => void
}

/**
 * Lets only so many jobs run at a time. A free place goes to whoever was served longest ago, however many jobs
 * somebody else has waiting, and nobody takes the last one while he has another.
 */
export function fairLine({ places, each = places, rest = 0 }: Shape) {
  const waiting = new Set<Waiting>()
  const underWay = new Map<string, Promise<unknown>>()
  const held = new Map<Turn['who'], number>()
  /** Counted by jobs; forgotten when nobody waits. */
  const servedAt = new Map<Turn['who'], number>()
  let free = places
  let jobs = 0

  function hold(who: Turn['who'], more: 1 | -1) {
    free -= more
    held.set(who, (held.get(who) ?? 0) + more)
    if (!held.get(who))
      held.delete(who)
  }

  function next(): Waiting | undefined {
    const most = free > 1 ? each : free
    const lastOf = ({ who }: Waiting) => servedAt.get(who) ?? 0
    let first: Waiting | undefined
    for (const one of waiting) {
      if ((held.get(one.who) ?? 0) < most && (!first || lastOf(one) < lastOf(first)))
        first = one
    }
    return first
  }

  async function work({ who, same, job }: Waiting) {
    try {
      return await job()
    }
    finally {
      if (same !== undefined)
        underWay.delete(same)
      setTimeout(() => {
        hold(who, -1)
        serve()
      }, rest)
    }
  }

  function serve() {
    for (let one = next(); one; one = next()) {
      const { who, same } = one
      hold(who, 1)
      servedAt.set(who, ++jobs)
      const result = Promise.resolve(one).then(work)
      if (same !== undefined)
        underWay.set(same, result)
      for (const other of waiting) {
        if (other === one || (same !== undefined && other.same === same)) {
          waiting.delete(other)
          other.take(result)
        }
      }
    }
    for (const who of waiting.size ? [] : servedAt.keys()) {
      if (!held.has(who))
        servedAt.delete(who)
    }
  }

  return <Result>(turn: Turn, job: () => Promise<Result>) => new Promise<Result>((resolve, reject) => {
    const { same = '', signal } = turn
    // Whatever bears the same name is the same.
    const take = (result: Promise<unknown>) => resolve(result as Promise<Result>)
    const coming = underWay.get(same)
    if (coming)
      return take(coming)
    signal?.throwIfAborted()
    const one = { ...turn, job, take }
    signal?.addEventListener('abort', () => waiting.delete(one) && reject(signal.reason))
    waiting.add(one)
    serve()
  })
}

export type FairLine = ReturnType<typeof fairLine>
