import type { Database } from '../database'
import { createHash, randomBytes } from 'node:crypto'
import { and, eq, isNull, sql } from 'drizzle-orm'
import { prepared } from '../database'
import { tokens, users } from '../schema/user'

const hashOf = (token: string) => createHash('sha256').update(token).digest('base64url')

/** Opens a session and answers its token, which is known to the phone alone. */
export async function openSession(db: Database, userId: number): Promise<string> {
  const token = randomBytes(24).toString('base64url')
  await db.insert(tokens).values({ hash: hashOf(token), userId })
  return token
}

const holder = prepared(db => db
  .select({ id: users.id })
  .from(tokens)
  .innerJoin(users, eq(users.id, tokens.userId))
  .where(and(eq(tokens.hash, sql.placeholder('hash')), isNull(users.closedAt)))
  .prepare('token_holder'))

/** One look-up by key a request, so that a session ended anywhere is ended at once. */
export async function whoHolds(db: Database, token: string): Promise<number | undefined> {
  const [row] = await holder(db).execute({ hash: hashOf(token) })
  return row?.id
}

export async function closeSession(db: Database, token: string): Promise<void> {
  await db.delete(tokens).where(eq(tokens.hash, hashOf(token)))
}
