import type { Caller, Context } from './handler'
import { once } from '../data/once'
import { refuse, sentBefore } from './handler'

/** For what makes something, within one transaction: sent again under its key, because the answer was lost, it is answered as before, and nothing happens. */
export function sentOnce<Fields extends { key?: string }, Reply extends { code: number }>(kind: string, handler: (context: Context & { me: Caller }, fields: Omit<Fields, 'key'>) => Promise<Reply>) {
  return async (context: Context & { me: Caller }, { key, ...fields }: Fields): Promise<Reply | ReturnType<typeof refuse>> => {
    let refusal: Reply | undefined
    const made = await once<Reply | undefined>(context.db, { userId: context.me.id, kind, key, content: fields }, async (db) => {
      const reply = await handler({ ...context, db }, fields)
      if (reply.code === 1)
        return reply
      refusal = reply
    }, async () => undefined)
    return made ?? refusal ?? refuse(sentBefore)
  }
}
