import type { Database } from './database'
import { isSame } from '@contract/records/plan'
import { and, eq, lt, sql } from 'drizzle-orm'
import { sentKeys } from './schema/sent'

/** What the phone says of a change beside the change itself. */
export interface Sent<Fields> {
  /** What the changed fields were when its writer began. Pages that were open before an update don't tell. */
  from?: Partial<Fields>
  key?: string
}

/**
 * Whether a change of a stored record would go over what others have made of the same meanwhile. What came before under
 * its key is its writer's own, though he may not know that it arrived. Asked within the transaction that stores the change.
 */
export async function isOvertaken<Fields extends object>(tx: Database, userId: number, { from, key }: Sent<Fields>, changes: Partial<Fields>, stored: Fields): Promise<boolean> {
  if (!from)
    return false
  const own = and(eq(sentKeys.userId, userId), eq(sentKeys.kind, 'change'))
  const [before] = key ? await tx.select().from(sentKeys).where(and(own, eq(sentKeys.key, key))) : []
  const earlier: Partial<Fields> = before ? JSON.parse(before.answer) : {}
  const isKnown = (field: keyof Fields) => [from, earlier, changes].some(known => isSame(known[field], stored[field]))
  if ((Object.keys(from) as (keyof Fields)[]).some(field => field in stored && changes[field] !== undefined && !isKnown(field)))
    return true
  if (key) {
    const answer = JSON.stringify({ ...earlier, ...changes })
    await tx.delete(sentKeys).where(and(own, lt(sentKeys.at, sql`now() - interval '30 days'`)))
    await tx.insert(sentKeys).values({ userId, kind: 'change', key, answer }).onConflictDoUpdate({ target: [sentKeys.userId, sentKeys.kind, sentKeys.key], set: { answer } })
  }
  return false
}
