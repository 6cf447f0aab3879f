import type { HttpAnswer, HttpCall } from './network'
import { noteLine } from './line'
import { carry } from './network'

export const usualTimeout = 60_000

/** A server that has its hands full says so before it takes anything, and sends no record. */
const isBusy = (answer?: HttpAnswer) => answer?.status === 503 && typeof answer.body !== 'object'

export async function send(call: HttpCall): Promise<HttpAnswer | undefined> {
  const answer = await carry(call)
  const isAnswered = answer !== undefined && !isBusy(answer)
  // A file may be too long for its way, while the line lives: whoever took that for a line that comes and goes would send it again without end.
  if (!call.signal?.aborted && (isAnswered || !(call.body instanceof FormData)))
    noteLine(isAnswered)
  return answer
}

export interface RequestOptions {
  url: string
  body?: unknown
  headers?: Record<string, string>
  timeout?: number
  isRepeatable?: boolean
}

/** In ms; more or less, for those who were sent away together shouldn't come back together. */
const pause = () => new Promise(resolve => setTimeout(resolve, 1000 + Math.random() * 2000))

/** Posts a record as JSON, again and again while the server is busy. Never throws: undefined when no answer came in time. */
export async function request({ url, body = {}, headers = {}, timeout = usualTimeout, isRepeatable }: RequestOptions): Promise<HttpAnswer | undefined> {
  const end = Date.now() + timeout
  for (;;) {
    const answer = await send({ method: 'POST', url, body, headers, timeout, isRepeatable, file: false })
    if (!isBusy(answer))
      return answer
    if (Date.now() > end)
      return undefined
    await pause()
  }
}
