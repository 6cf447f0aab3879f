import type { Database } from '../database'
import { createHash, randomBytes } from 'node:crypto'
import { and, eq, gt, isNull, lt, sql } from 'drizzle-orm'
import { holdAdded } from '../places/places'
import { tellOfOpenSums } from '../plans/openSums'
import { sentKeys } from '../schema/sent'
import { closings, users } from '../schema/user'
import { leaving } from './leaving'
import { holdPlans } from './leftPlans'
import { openMatter } from './openMatters'

const hashOf = (key: string) => createHash('sha256').update(key).digest('base64url')

/** Keeps why somebody wants to leave, and answers the key that closes his account. */
export async function allowClosing(db: Database, userId: number, reason: { note: string, images: string[] }): Promise<string> {
  const key = randomBytes(24).toString('base64url')
  const row = { ...reason, keyHash: hashOf(key) }
  await db.insert(closings).values({ ...row, userId }).onConflictDoUpdate({ target: closings.userId, set: { ...row, at: sql`now()` } })
  return key
}

async function leave(tx: Database, userId: number): Promise<void> {
  for (const take of Object.values(leaving))
    await take(tx, userId)
}

/**
 * What signed him in, and what his phones have sent, goes by itself, once he has left: that waits for all that is being
 * stored in his name, some of which waits for the closing.
 */
async function forgetIdentities(db: Database, userId: number): Promise<void> {
  await db.delete(sentKeys).where(eq(sentKeys.userId, userId))
  await db.update(users).set({ mobile: null, wechatId: null, appleId: null }).where(eq(users.id, userId))
}

/**
 * Closes an account for good: by the key that its owner was given, or without one by the people behind the app.
 * Answers in words for him why it stays, or nothing when it is closed.
 */
export async function closeAccount(db: Database, userId: number, key?: string): Promise<string | undefined> {
  const refused = await db.transaction(async (tx) => {
    // What he writes of a place or in a plan holds that, and then earns him something.
    await holdAdded(tx, userId)
    await holdPlans(tx, userId)
    // Nothing moves his money meanwhile. What others do to his things goes on: they would wait for each other.
    const [user] = await tx.select({ id: users.id }).from(users).where(and(eq(users.id, userId), isNull(users.closedAt))).for('no key update')
    const open = user ? await openMatter(tx, userId) : '账号不存在'
    if (open)
      return open
    const isValid = key === undefined ? undefined : and(eq(closings.keyHash, hashOf(key)), gt(closings.at, sql`now() - interval '10 minutes'`))
    if (key === undefined)
      await tx.insert(closings).values({ userId, note: '', images: [] }).onConflictDoNothing()
    const used = await tx.update(closings).set({ keyHash: null, leavesAgainAt: sql`now() + interval '2 minutes'` }).where(and(eq(closings.userId, userId), isValid)).returning({ userId: closings.userId })
    if (!used.length)
      return '验证已过期，请重新验证'
    await tellOfOpenSums(tx, userId)
    await leave(tx, userId)
  })
  if (!refused)
    await forgetIdentities(db, userId)
  return refused
}

/** What requests that were under way at a closing have stored since leaves as well. */
export async function leaveAgain(db: Database, now = new Date()): Promise<void> {
  const late = await db.select({ userId: closings.userId }).from(closings).where(lt(closings.leavesAgainAt, now))
  for (const { userId } of late) {
    await forgetIdentities(db, userId)
    await db.transaction(async (tx) => {
      await leave(tx, userId)
      await tx.update(closings).set({ leavesAgainAt: null }).where(eq(closings.userId, userId))
    })
  }
}
