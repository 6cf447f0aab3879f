import type { Database } from '../database'
import { createHash, randomBytes } from 'node:crypto'
import { and, eq, gt, sql } from 'drizzle-orm'
import { closings } from '../schema/user'
import { leaving } from './leaving'

const hashOf = (key: string) => createHash('sha256').update(key).digest('base64url')

/** Keeps why somebody wants to leave, and answers the key that closes his account. */
export async function allowClosing(db: Database, userId: number, reason: { note: string, images: string[] }): Promise<string> {
  const key = randomBytes(24).toString('base64url')
  const row = { ...reason, keyHash: hashOf(key) }
  await db.insert(closings).values({ ...row, userId }).onConflictDoUpdate({ target: closings.userId, set: { ...row, at: sql`now()` } })
  return key
}

/** Closes an account for good; false when the key isn't his, or too old. */
export function closeAccount(db: Database, userId: number, key: string): Promise<boolean> {
  const isValid = and(eq(closings.userId, userId), eq(closings.keyHash, hashOf(key)), gt(closings.at, sql`now() - interval '10 minutes'`))
  return db.transaction(async (tx) => {
    const used = await tx.update(closings).set({ keyHash: null }).where(isValid).returning({ userId: closings.userId })
    if (!used.length)
      return false
    await closeForGood(tx, userId)
    return true
  })
}

/** Within a transaction, so that an account is never half closed. */
export async function closeForGood(tx: Database, userId: number): Promise<void> {
  for (const leave of Object.values(leaving))
    await leave(tx, userId)
}
