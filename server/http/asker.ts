import type { FastifyReply, FastifyRequest } from 'fastify'
import type { Asker } from '../fairLine'
import { fairLine } from '../fairLine'
import { networkOf } from './origin'

class HungUp extends Error {
  readonly statusCode = 499
}

/** Ends when whoever asks has hung up, or has his answer. */
export function presence({ raw }: FastifyReply): AbortSignal {
  const gone = new AbortController()
  const hangUp = () => gone.abort(new HungUp())
  if (raw.destroyed)
    hangUp()
  else
    raw.once('close', hangUp)
  return gone.signal
}

/** Whoever asks for more at a time waits, and nobody else. A phone's browser asks for six. */
export const fewAtOnce = fairLine({ places: Infinity, each: 8 })

/** Whoever asks, as he waits in a line: a user, or all strangers of an address. */
export const askerOf = ({ ip }: FastifyRequest, reply: FastifyReply, userId?: number): Asker => ({ who: userId ?? networkOf(ip), signal: presence(reply) })
