import type { ExpRow } from '@contract/calls/user/level'
import type { Database } from '../database'
import { desc, eq, sql } from 'drizzle-orm'
import { expLog } from '../schema/ledger'
import { users } from '../schema/user'
import { minuteText } from '../timeText'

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

const PAGE = 20

/** What earned a user his experience, the latest first. */
export async function listGains(db: Database, userId: number, page = 1): Promise<ExpRow[]> {
  const rows = await db.select().from(expLog).where(eq(expLog.userId, userId)).orderBy(desc(expLog.at), desc(expLog.id)).limit(PAGE).offset((page - 1) * PAGE)
  return rows.map(({ id, memo, exp, at }) => ({ id, memo, timeStr: minuteText(at), money: exp }))
}
