import cluster from 'node:cluster'
import process from 'node:process'

export interface News { service: string, reason?: string }

const failing = new Set<string>()

/** What the system says about a request that came to nothing; its own words are only that it failed. */
function reasonOf({ message, cause }: Error): string {
  const { message: reason, code } = (cause ?? {}) as { message?: string, code?: string }
  return (reason || code || message).split('\n')[0]!.slice(0, 200)
}

/** Tells the log when a service begins to fail, and when it is back: once each, however many ask meanwhile. */
export function log({ service, reason }: News): void {
  if (reason && !failing.has(service)) {
    failing.add(service)
    console.error(`${service}: the service fails (${reason}).`)
  }
  if (!reason && failing.delete(service))
    console.warn(`${service}: the service is back.`)
}

/** Takes notice of how a service does. Where several processes serve, the first has the log. */
export function tellHealth(service: string, fault?: Error): void {
  const news: News = { service, reason: fault && reasonOf(fault) }
  if (cluster.isWorker)
    process.send!(news, () => {})
  else
    log(news)
}

/** These tell that a service is down or has had enough of us; another refusal means that question alone. */
export const isFailure = (status: number) => status >= 500 || status === 429 || status === 403

export function refused({ status }: Response, reason = ''): never {
  throw new Error(`it answered ${status} ${reason}`.trim())
}

/** What a service answers; nothing when it can't be reached, or when its answer can't be read. */
export async function ask<Answer>(service: string, url: string, request: RequestInit, read: (reply: Response) => Promise<Answer>): Promise<Answer | undefined> {
  try {
    const answer = await read(await fetch(url, { ...request, signal: AbortSignal.timeout(10_000) }))
    tellHealth(service)
    return answer
  }
  catch (error) {
    tellHealth(service, error as Error)
  }
}
