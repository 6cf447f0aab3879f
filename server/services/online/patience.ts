import { setTimeout as sleep } from 'node:timers/promises'

/** How long anybody waits for a service before the bundled answer serves. */
const PATIENCE = 4000

export async function within<Answer>(ms: number, answer: Promise<Answer>): Promise<Answer | undefined> {
  return Promise.race([answer, sleep(ms, undefined)])
}

/**
 * Patience for a whole rush: a map asks for all its legs at once, an automatic order for one way after the other.
 * They wait some seconds together, not each.
 */
export function sharedPatience(pause: number) {
  let began = 0
  let last = 0

  return async function wait<Answer>(answer: Promise<Answer>): Promise<Answer | undefined> {
    const now = Date.now()
    if (now - last > pause)
      began = now
    last = now
    try {
      return await within(Math.max(began + PATIENCE - now, 0), answer)
    }
    finally {
      last = Date.now()
    }
  }
}
