import type { Database } from '../database'
import { and, eq, sql } from 'drizzle-orm'
import { moneyLog } from '../schema/ledger'
import { users } from '../schema/user'

interface Change {
  /** Below 0 for money that goes out. */
  cents: number
  /** In words for the user, such as "计划售出", and what it was about. */
  reason: string
  detail?: string
  otherUserId?: number
}

/** Yuan as they are typed and stored, in whole cents. */
export const toCents = (yuan: number | string) => Math.round(Number(yuan) * 100)

/** Changes a balance, within the transaction of what caused it. False, and nothing changes, when there is too little. */
export async function moveMoney(db: Database, userId: number, change: Change): Promise<boolean> {
  const after = sql`${users.money} + ${change.cents}::bigint / 100.0`
  return db.transaction(async (tx) => {
    const moved = await tx.update(users).set({ money: after }).where(and(eq(users.id, userId), sql`${after} >= 0`)).returning({ id: users.id })
    if (moved.length)
      await tx.insert(moneyLog).values({ userId, ...change })
    return moved.length > 0
  })
}
