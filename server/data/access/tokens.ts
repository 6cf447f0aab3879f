import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import { createHash, randomBytes } from 'node:crypto'
import { and, eq, inArray, isNull, lt, ne, sql } from 'drizzle-orm'
import { prepared } from '../database'
import { tokens, users } from '../schema/user'

const hashOf = (token: string) => createHash('sha256').update(token).digest('base64url')

/** A session ends when nobody has used it for so long. */
const lapsed = lt(tokens.usedAt, sql`now() - interval '90 days'`)

/** Opens a session and answers its token, which is known to the phone alone. */
export async function openSession(db: Database, userId: number): Promise<string> {
  const token = randomBytes(24).toString('base64url')
  await db.delete(tokens).where(and(eq(tokens.userId, userId), lapsed))
  await db.insert(tokens).values({ hash: hashOf(token), userId })
  return token
}

const holder = prepared(db => db
  .select({ id: users.id, isFromToday: sql<boolean>`${tokens.usedAt} > now() - interval '1 day'` })
  .from(tokens)
  .innerJoin(users, eq(users.id, tokens.userId))
  .where(and(eq(tokens.hash, sql.placeholder('hash')), sql`not ${lapsed}`, isNull(users.closedAt)))
  .prepare('token_holder'))

/** One look-up by key a request, so that a session ended anywhere is ended at once. */
export async function whoHolds(db: Database, token: string): Promise<number | undefined> {
  const hash = hashOf(token)
  const [row] = await holder(db).execute({ hash })
  if (row && !row.isFromToday)
    await db.update(tokens).set({ usedAt: sql`now()` }).where(eq(tokens.hash, hash))
  return row?.id
}

/** Who holds each of these tokens now, and is among the given users; the others are missing. */
export async function whoHoldEach(db: Database, given: string[], among?: SQL): Promise<Map<string, number>> {
  const byHash = new Map(given.map(token => [hashOf(token), token]))
  const rows = await db.select({ hash: tokens.hash, id: users.id })
    .from(tokens)
    .innerJoin(users, eq(users.id, tokens.userId))
    .where(and(inArray(tokens.hash, [...byHash.keys()]), sql`not ${lapsed}`, isNull(users.closedAt), among))
  return new Map(rows.map(({ hash, id }) => [byHash.get(hash)!, id]))
}

export async function closeSession(db: Database, token: string): Promise<void> {
  await db.delete(tokens).where(eq(tokens.hash, hashOf(token)))
}

/** Signs a user out everywhere, but where he has this token. */
export async function closeSessions(db: Database, userId: number, token = ''): Promise<void> {
  await db.delete(tokens).where(and(eq(tokens.userId, userId), ne(tokens.hash, hashOf(token))))
}
