import type { Database } from './database'
import { and, eq, lt, sql } from 'drizzle-orm'
import { sentKeys } from './schema/sent'

interface Sent {
  userId: number
  /** The kind of thing, such as "post". */
  kind: string
  /** Made by the phone for what it sends; without one each sending counts. */
  key: string | undefined
}

/**
 * Does what a phone has sent, in one transaction. Sent again, because its answer was lost or somebody tapped twice,
 * it gets the first answer and nothing happens. `work` answers undefined where nothing was done: that isn't remembered.
 */
export async function once<Answer>(db: Database, { userId, kind, key }: Sent, work: (tx: Database) => Promise<Answer>): Promise<Answer> {
  if (!key)
    return db.transaction(work)
  const own = and(eq(sentKeys.userId, userId), eq(sentKeys.kind, kind))
  const same = and(own, eq(sentKeys.key, key))
  return db.transaction(async (tx) => {
    await tx.delete(sentKeys).where(and(own, lt(sentKeys.at, sql`now() - interval '30 days'`)))
    // Whoever comes second waits here for the first one's end.
    const added = await tx.insert(sentKeys).values({ userId, kind, key }).onConflictDoNothing().returning({ key: sentKeys.key })
    if (!added.length) {
      const [known] = await tx.select({ answer: sentKeys.answer }).from(sentKeys).where(same)
      return JSON.parse(known!.answer)
    }
    const answer = await work(tx)
    if (answer === undefined)
      await tx.delete(sentKeys).where(same)
    else
      await tx.update(sentKeys).set({ answer: JSON.stringify(answer) }).where(same)
    return answer
  })
}
