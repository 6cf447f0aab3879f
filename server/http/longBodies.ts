import type { FastifyReply, FastifyRequest } from 'fastify'
import { fairLine } from '../fairLine'

const MB = 1024 * 1024

/** Reading, checking and storing a longer body keeps the process busy for a good part of a second. */
export const LONG = MB
/** What is received and not yet answered: the largest plan with something beside it, and all that memory has room for. */
const MOST = { own: 12 * MB, all: 150 * MB }
/** In ms: a slow phone line takes the largest plan in this time. */
const LONGEST = 120_000

const held = new Map<number, number>()
let all = 0

function hold(userId: number, bytes: number) {
  all += bytes
  held.set(userId, (held.get(userId) ?? 0) + bytes)
  if (!held.get(userId))
    held.delete(userId)
}

/** Takes room for a body that is still to come, until it is answered; false where there is none. */
export function takeRoom(userId: number, bytes: number, { raw: body }: FastifyRequest, { raw: answer }: FastifyReply): boolean {
  // Whoever has hung up by now never says again that he leaves.
  if (answer.destroyed || all + bytes > MOST.all || (held.get(userId) ?? 0) + bytes > MOST.own)
    return false
  hold(userId, bytes)
  const tooLong = setTimeout(() => body.complete || body.destroy(), LONGEST)
  answer.once('close', () => {
    clearTimeout(tooLong)
    hold(userId, -bytes)
  })
  return true
}

/** Has each long body read and answered in one go, and leaves everybody else some time before the next. */
export const inTurn = fairLine({ places: 2, rest: 200 })
