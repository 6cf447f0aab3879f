import type { Database } from '../database'
import { and, eq, inArray, isNull, or, sql } from 'drizzle-orm'
import { bills, transfers } from '../schema/bill'
import { plans } from '../schema/plan'
import { users } from '../schema/user'
import { openOf } from './billSettlement'
import { readRelations } from './billTransfers'
import { tellOfClosing } from './news'

/** For queries of plans: he stands in its book. */
export function isInBook(db: Database, me: number) {
  const paid = db.select({ id: bills.planId }).from(bills).where(or(eq(bills.payerId, me), sql`${me} = any(${bills.sharers})`))
  const given = db.select({ id: transfers.planId }).from(transfers).where(or(eq(transfers.payerId, me), eq(transfers.receiverId, me)))
  return or(inArray(plans.id, paid), inArray(plans.id, given))
}

/** The plans in which something is open between somebody and others, with the sum for each of them in cents: above zero he gets it. */
export async function listOpenSums(db: Database, me: number) {
  const found = []
  for (const plan of await db.select({ id: plans.id, name: plans.name }).from(plans).where(isInBook(db, me)).orderBy(plans.id)) {
    const relations = await readRelations(db, plan.id, me)
    const others = await db.select({ id: users.id }).from(users).where(and(inArray(users.id, [...relations.keys()]), isNull(users.closedAt)))
    const sums = others.map(({ id }) => ({ id, cents: openOf(relations.get(id)!) })).filter(({ cents }) => cents !== 0)
    if (sums.length)
      found.push({ ...plan, sums })
  }
  return found
}

/** Nobody else would say that he is gone with whom something is open. */
export async function tellOfOpenSums(tx: Database, me: number): Promise<void> {
  for (const { id: planId, sums } of await listOpenSums(tx, me)) {
    for (const { id } of sums)
      await tellOfClosing(tx, planId, me, id)
  }
}
