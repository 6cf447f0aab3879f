import type { ZodType } from 'zod'

/** An address that failed is left alone for this long. */
const REST = 60_000
/** No request takes longer. */
const LIMIT = 4000

/** Open services ask their callers to name themselves. */
const headers = { 'user-agent': 'Lumatra (travel planner)' }

/** These tell that a service is down or has had enough of us; another refusal means that question alone. */
const isFailure = (status: number) => status >= 500 || status === 429 || status === 403

/** A way to one service outside. It answers nothing when the service is slow, fails or says something unexpected, and right after that. */
export function wayTo() {
  let restsUntil = 0
  const isOpen = () => Date.now() >= restsUntil

  async function attempt<Answer>(url: string, read: (reply: Response) => Promise<Answer | undefined>): Promise<Answer | undefined> {
    if (!isOpen())
      return undefined
    try {
      return await read(await fetch(url, { headers, signal: AbortSignal.timeout(LIMIT) }))
    }
    catch {
      restsUntil = Date.now() + REST
      return undefined
    }
  }

  return {
    isOpen,

    ask: <Answer>(url: string, schema: ZodType<Answer>) => attempt(url, async (reply) => {
      if (isFailure(reply.status))
        throw new Error(`Refused with ${reply.status}`)
      const { data, error } = schema.safeParse(await reply.json().catch(() => undefined))
      if (error && reply.ok)
        throw error
      return data
    }),

    fetchPicture: (url: string) => attempt(url, async (reply) => {
      const isPicture = reply.ok && reply.headers.get('content-type')?.startsWith('image/')
      return isPicture ? Buffer.from(await reply.arrayBuffer()) : undefined
    }),
  }
}
