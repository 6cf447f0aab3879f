/*
 * Hands out short-lived keys for uploading one object each; of the session token that newUploadKey
 * returns, the table holds only a hash. findUploadKey looks a key up without spending it, while
 * useUploadKey spends it by deleting its row. Both go through the same condition, so a key past
 * its hour is unknown to either.
 */
import type { Database } from './database'
import { createHash, randomBytes } from 'node:crypto'
import { and, eq, gt, lt, sql } from 'drizzle-orm'
import { uploadKeys } from './schema/upload'

/**
 * Two hex digits a byte: random(12) gives the 24 characters by which leftFiles.ts knows a file.
 */
const random = (bytes: number) => randomBytes(bytes).toString('hex')
const hashOf = (session: string) => createHash('sha256').update(session).digest('base64url')
const anHourAgo = sql`now() - interval '1 hour'`

/** Lets a user write one object, within the hour. */
export async function newUploadKey(db: Database, userId: number, suffix: string) {
  const sessionToken = random(24)
  const now = new Date()
  const key = {
    secretId: random(12),
    secretKey: random(20),
    objectKey: `${now.getUTCFullYear()}${String(now.getUTCMonth() + 1).padStart(2, '0')}/${random(12)}${suffix}`,
  }
  // Old rows go only when a new key is made, so open has to check the age as well.
  await db.delete(uploadKeys).where(lt(uploadKeys.createdAt, anHourAgo))
  await db.insert(uploadKeys).values({ ...key, sessionHash: hashOf(sessionToken), userId })
  return { ...key, sessionToken }
}

const open = (session: string) => and(eq(uploadKeys.sessionHash, hashOf(session)), gt(uploadKeys.createdAt, anHourAgo))

export async function findUploadKey(db: Database, session: string) {
  const [key] = await db.select().from(uploadKeys).where(open(session))
  return key
}

/** True for one upload alone, however many try. */
export async function useUploadKey(db: Database, session: string): Promise<boolean> {
  // Deleting and asking in one statement: of two uploads at once, only one gets the row back.
  const used = await db.delete(uploadKeys).where(open(session)).returning({ objectKey: uploadKeys.objectKey })
  return used.length > 0
}
