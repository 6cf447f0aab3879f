import type { Database } from '../database'
import { randomInt } from 'node:crypto'
import { and, eq, isNotNull, isNull, lt, not, or, sql } from 'drizzle-orm'
import { isRecent } from '../recent'
import { smsCodes } from '../schema/user'
import { fitsPassword, hashPassword } from './passwords'

export type Purpose = typeof smsCodes.$inferSelect['purpose']

const TRIES = 5

/** A new code for a number, good once for each of these; nothing while the last one is younger than a minute and still of use. */
export async function newSmsCode(db: Database, mobile: string, ...purposes: Purpose[]): Promise<string | undefined> {
  const code = String(randomInt(10_000)).padStart(4, '0')
  const fresh = { hash: await hashPassword(code), tries: 0, sentAt: sql`now()`, usedAt: null }
  const [row] = await db.insert(smsCodes).values(purposes.map(purpose => ({ mobile, purpose, ...fresh }))).onConflictDoUpdate({ target: [smsCodes.mobile, smsCodes.purpose], set: fresh, setWhere: or(not(isRecent(smsCodes.sentAt, 55)), isNotNull(smsCodes.usedAt)) }).returning({ mobile: smsCodes.mobile })
  return row && code
}

/** Forgets a code that didn't reach its user, so that he can ask again at once. */
export async function dropSmsCode(db: Database, mobile: string, purpose: Purpose): Promise<void> {
  await db.delete(smsCodes).where(and(eq(smsCodes.mobile, mobile), eq(smsCodes.purpose, purpose)))
}

/** True for the right code within five minutes and five tries, once; sent twice by the same tap, it is right both times. */
export async function useSmsCode(db: Database, mobile: string, purpose: Purpose, code: string): Promise<boolean> {
  const sent = and(eq(smsCodes.mobile, mobile), eq(smsCodes.purpose, purpose))
  const [row] = await db.update(smsCodes).set({ tries: sql`${smsCodes.tries} + 1` }).where(and(sent, lt(smsCodes.tries, TRIES), isRecent(smsCodes.sentAt, 300))).returning({ hash: smsCodes.hash })
  if (!row || !await fitsPassword(code, row.hash))
    return false
  const isFirst = or(isNull(smsCodes.usedAt), isRecent(smsCodes.usedAt, 5))
  const used = await db.update(smsCodes).set({ usedAt: sql`coalesce(${smsCodes.usedAt}, now())` }).where(and(sent, eq(smsCodes.hash, row.hash), isFirst)).returning({ mobile: smsCodes.mobile })
  return used.length > 0
}
