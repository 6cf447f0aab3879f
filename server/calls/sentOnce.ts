import type { Context } from './handler'
import { sendKey } from '@contract/call'
import { calls } from '@contract/calls'
import { isKeyed, onlyReads } from '@contract/waiting'
import { z } from 'zod'
import { isOutrun, once } from '../data/once'
import { refuse, sentBefore } from './handler'

interface Reply { code: number }
type Run = (context: Context) => Reply | Promise<Reply>

/** Some store the key with what they make, and see to it themselves. */
const takesKey = (name: keyof typeof calls) => 'key' in calls[name].fields.shape

/** Pages that were open before an update send no turn. */
const sending = z.object({ key: sendKey.unwrap(), turn: z.int().positive() })

/**
 * Runs a call. One that makes something or takes it away does so within one transaction: sent again under its key,
 * because the answer was lost, it is answered as before, and nothing happens.
 */
export async function sentOnce(name: keyof typeof calls, context: Context, body: unknown, fields: unknown, run: Run): Promise<Reply> {
  const { me, db } = context
  const { data: sent } = sending.safeParse(body)
  if (me && sent && !onlyReads(name) && await isOutrun(db, { userId: me.id, kind: name, content: fields, ...sent }))
    return refuse(sentBefore)
  if (!me || !isKeyed(name) || takesKey(name))
    return run(context)
  const { data: key } = sendKey.safeParse((body as { key?: unknown } | undefined)?.key)
  let refusal: Reply | undefined
  const made = await once<Reply | undefined>(db, { userId: me.id, kind: name, key, content: fields }, async (db) => {
    const reply = await run({ ...context, db })
    if (reply.code === 1)
      return reply
    refusal = reply
  }, async () => undefined)
  return made ?? refusal ?? refuse(sentBefore)
}
