import type { ZodType } from 'zod'
import { isFailure, refused, tellHealth } from '../health'
import { answerStore } from './answers'
import { sharedPatience } from './patience'
import { waitingLine } from './waitingLine'

/** An address that failed is left alone for this long. */
const REST = 60_000
/** No request takes longer. */
const LIMIT = 4000

/** Open services ask their callers to name themselves. */
const headers = { 'user-agent': 'Lumatra (travel planner)' }

/**
 * A way to one service outside, whose answers hold for some ms and which takes one question every `gap` ms.
 * The log knows it by its name.
 * It answers nothing when the service is slow, fails or says something unexpected, and for a minute after that.
 */
export function wayTo(service: string, { holds, gap = 0 }: { holds: number, gap?: number }) {
  let restsUntil = 0
  const isOpen = () => Date.now() >= restsUntil
  const turn = waitingLine(gap, isOpen)
  const wait = sharedPatience(gap)
  const underWay = new Map<string, Promise<unknown>>()

  async function load<Answer>(url: string, read: (reply: Response) => Promise<Answer | undefined>): Promise<Answer | undefined> {
    if (!await turn())
      return undefined
    try {
      const answer = await read(await fetch(url, { headers, signal: AbortSignal.timeout(LIMIT) }))
      // Others that were under way when it failed still come.
      if (isOpen())
        tellHealth(service)
      return answer
    }
    catch (error) {
      restsUntil = Date.now() + REST
      tellHealth(service, error as Error)
      return undefined
    }
  }

  async function loadAnswer<Answer>(url: string, schema: ZodType<Answer>): Promise<Answer | undefined> {
    const answer = await load(url, async (reply) => {
      if (isFailure(reply.status))
        refused(reply)
      const { data, error } = schema.safeParse(await reply.json().catch(() => undefined))
      if (error && reply.ok)
        throw new Error('its answer has another form')
      return data
    })
    if (answer !== undefined)
      answerStore().keep(url, answer, new Date(Date.now() + holds)).catch(() => {})
    return answer
  }

  return {
    /** An equal question is asked once while its answer holds, or is on its way. */
    async ask<Answer>(url: string, schema: ZodType<Answer>): Promise<Answer | undefined> {
      const known = schema.safeParse(await answerStore().recall(url))
      if (known.success)
        return known.data
      if (!underWay.has(url))
        underWay.set(url, loadAnswer(url, schema).finally(() => underWay.delete(url)))
      return wait(underWay.get(url) as Promise<Answer | undefined>)
    },

    fetchPicture: (url: string) => load(url, async (reply) => {
      const isPicture = reply.ok && reply.headers.get('content-type')?.startsWith('image/')
      return isPicture ? Buffer.from(await reply.arrayBuffer()) : undefined
    }),
  }
}
