import type { Database } from '../data/database'
import type { Context } from './handler'
import { sendKey } from '@contract/call'
import { calls } from '@contract/calls'
import { isKeyed, onlyReads } from '@contract/waiting'
import { z } from 'zod'
import { isOutrun, once, Outrun, unlessOutrun } from '../data/once'
import { refuse, sentBefore } from './handler'

interface Reply { code: number }
type Run = (context: Context) => Reply | Promise<Reply>

/** Some store the key with what they make, and see to it themselves. */
const takesKey = (name: keyof typeof calls) => 'key' in calls[name].fields.shape

/** Whether it says who may read a plan or its diary. */
function setsReaders(name: keyof typeof calls, fields: unknown) {
  const { model = {} } = fields as { model?: object }
  return name === 'plan/Comment editPlanAuth' || (name === 'plan/Plan editPlan' && ('show_status' in model || 'comment_show_auth' in model))
}

/** Pages that were open before an update send no turn. */
const sending = z.object({ key: sendKey.unwrap(), turn: z.int().positive() })

/**
 * Runs a call. One that makes something or takes it away does so within one transaction: sent again under its key,
 * because the answer was lost, it is answered as before, and nothing happens. So is one that opens a plan: its author may
 * have closed it on another page before a slow line brings the first try.
 */
export async function sentOnce(name: keyof typeof calls, context: Context, body: unknown, fields: unknown, run: Run): Promise<Reply> {
  const { me, db } = context
  const { data: sent } = sending.safeParse(body)
  const turn = sent && setsReaders(name, fields) ? sent.turn : undefined
  // Whoever opens a plan twice may have closed it since: the first try is the older one, though it says the same.
  const content = turn ?? fields
  async function work(db: Database): Promise<Reply> {
    if (!me || (!turn && (!isKeyed(name) || takesKey(name))))
      return run({ ...context, db })
    const { data: key } = sendKey.safeParse((body as { key?: unknown } | undefined)?.key)
    let refusal: Reply | undefined
    const answer = async (db: Database) => {
      const reply = await run({ ...context, db })
      if (reply.code === 1)
        return reply
      refusal = reply
    }
    const made = await once<Reply | undefined>(db, { userId: me.id, kind: name, key, content }, answer, turn ? answer : async () => undefined)
    return made ?? refusal ?? refuse(sentBefore)
  }
  if (!me || !sent || onlyReads(name))
    return work(db)
  const mine = { userId: me.id, kind: name, content, ...sent }
  if (await isOutrun(db, mine))
    return refuse(sentBefore)
  return work(unlessOutrun(db, mine)).catch((error) => {
    if (error instanceof Outrun)
      return refuse(sentBefore)
    throw error
  })
}
