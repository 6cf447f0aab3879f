import type { Context } from './handler'
import { forgiveTry, mayTry } from '../data/access/attempts'
import { refuse } from './handler'

export const tooOften = refuse('尝试次数过多，请稍后再试')

/** So many wrong tries of this within so many seconds. */
export type Limit = [key: string, most: number, seconds: number]

/**
 * For what asks for a secret. Every try counts before it is looked at, so that many at once gain nothing,
 * and a right one is taken back, so that whoever knows the secret never waits.
 */
export function guessing<Asking extends Context, Fields, Result extends { code: number }>(limits: (context: NoInfer<Asking>, fields: NoInfer<Fields>) => Limit[], handler: (context: Asking, fields: Fields) => Promise<Result>) {
  return async (context: Asking, fields: Fields): Promise<Result | typeof tooOften> => {
    const tries = limits(context, fields)
    for (const [key, most, seconds] of tries) {
      if (!await mayTry(context.db, key, most, seconds))
        return tooOften
    }
    const answer = await handler(context, fields)
    if (answer.code === 1)
      await Promise.all(tries.map(([key]) => forgiveTry(context.db, key)))
    return answer
  }
}
