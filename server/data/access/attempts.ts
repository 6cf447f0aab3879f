import type { Database } from '../database'
import { eq, inArray, lt, sql } from 'drizzle-orm'
import { isRecent } from '../recent'
import { attempts } from '../schema/user'
import { soon } from '../soon'

/** Counts one more try of something, and tells whether it is still within so many per span of seconds. */
export async function mayTry(db: Database, key: string, limit: number, seconds: number): Promise<boolean> {
  const isGoingOn = isRecent(attempts.since, seconds)
  const [row] = await db.insert(attempts).values({ key, count: 1 }).onConflictDoUpdate({
    target: attempts.key,
    set: {
      count: sql`case when ${isGoingOn} then ${attempts.count} + 1 else 1 end`,
      since: sql`case when ${isGoingOn} then ${attempts.since} else now() end`,
    },
  }).returning({ count: attempts.count, ...soon(db) })
  if (row!.count === 1) {
    // Whoever counts in a long transaction holds his own, and may be clearing away ours: neither waits for the other.
    const old = db.select({ key: attempts.key }).from(attempts).where(lt(attempts.since, sql`now() - interval '1 day'`)).for('update', { skipLocked: true })
    await db.delete(attempts).where(inArray(attempts.key, old))
  }
  return row!.count <= limit
}

/** Takes one try back, because it was no wrong one. */
export async function forgiveTry(db: Database, key: string): Promise<void> {
  await db.update(attempts).set({ count: sql`greatest(${attempts.count} - 1, 0)` }).where(eq(attempts.key, key))
}
