import type { Database } from '../database'
import { createHash, randomBytes } from 'node:crypto'
import { and, eq, gt, lt, sql } from 'drizzle-orm'
import { uploadKeys } from '../schema/upload'
import { rememberFile } from '../uploads/files'

const random = (bytes: number) => randomBytes(bytes).toString('hex')
const hashOf = (session: string) => createHash('sha256').update(session).digest('base64url')
const anHourAgo = sql`now() - interval '1 hour'`
/** A large film over a slow line may take hours, once it has begun. */
const aDayAgo = sql`now() - interval '1 day'`

/** Where a new file will lie, by month. */
export function newObjectKey(suffix: string): string {
  return `${new Date().toISOString().slice(0, 7).replace('-', '')}/${random(12)}${suffix}`
}

/** Lets a user write one object, if he begins within the hour. */
export async function newUploadKey(db: Database, userId: number, objectKey: string) {
  const sessionToken = random(24)
  const key = { secretId: random(12), secretKey: random(20) }
  await db.delete(uploadKeys).where(lt(uploadKeys.createdAt, aDayAgo))
  await db.insert(uploadKeys).values({ ...key, objectKey, sessionHash: hashOf(sessionToken), userId })
  return { ...key, sessionToken }
}

const isOf = (session: string) => eq(uploadKeys.sessionHash, hashOf(session))

export async function findUploadKey(db: Database, session: string) {
  const [key] = await db.select().from(uploadKeys).where(and(isOf(session), gt(uploadKeys.createdAt, anHourAgo)))
  return key
}

/** True for one upload alone, however many try; from now on the file of so many bytes is its sender's. */
export async function useUploadKey(db: Database, session: string, size: number): Promise<boolean> {
  return db.transaction(async (tx) => {
    const [used] = await tx.delete(uploadKeys).where(isOf(session)).returning()
    if (used)
      await rememberFile(tx, used.userId, used.objectKey, size)
    return Boolean(used)
  })
}
