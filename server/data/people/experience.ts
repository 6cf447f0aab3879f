import type { Database } from '../database'
import { eq, sql } from 'drizzle-orm'
import { expLog } from '../schema/ledger'
import { users } from '../schema/user'

interface Deed { deed: string, exp: number, memo: string }

/** Gives experience for something that was really done, once for each deed. Tells whether it was new. */
export async function gainExp(db: Database, userId: number, gain: Deed): Promise<boolean> {
  return db.transaction(async (tx) => {
    const added = await tx.insert(expLog).values({ userId, ...gain }).onConflictDoNothing().returning({ id: expLog.id })
    if (added.length)
      await tx.update(users).set({ exp: sql`${users.exp} + ${gain.exp}` }).where(eq(users.id, userId))
    return added.length > 0
  })
}
