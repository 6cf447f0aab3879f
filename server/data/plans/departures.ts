import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import { and, eq, exists, ne, sql } from 'drizzle-orm'
import { hold } from '../lock'
import { tell } from '../people/notices'
import { planInvites, planLeavers, planMarks, planMembers, plans } from '../schema/plan'
import { openOf } from './billSettlement'
import { readRelations } from './billTransfers'
import { forgetMember } from './news'

/** Ends memberships, and remembers whose they were. */
export async function endMemberships(tx: Database, which: SQL): Promise<boolean> {
  const gone = await tx.delete(planMembers).where(which).returning({ planId: planMembers.planId, userId: planMembers.userId })
  if (gone.length)
    await tx.insert(planLeavers).values(gone).onConflictDoUpdate({ target: [planLeavers.planId, planLeavers.userId], set: { at: sql`now()` } })
  return gone.length > 0
}

/** Whoever has left no longer sees the plan, but what is open between him and others stays his affair. */
async function tellOfDebts(tx: Database, planId: number, userId: number): Promise<void> {
  const relations = await readRelations(tx, planId, userId)
  if ([...relations.values()].every(relation => openOf(relation) === 0))
    return
  const [plan] = await tx.select({ note: plans.name, image: plans.image }).from(plans).where(eq(plans.id, planId))
  await tell(tx, { to: userId, group: 'other', title: '你已不在这个计划里，还有账目没有结清', path: `/pages/tools/bill/aalog?planId=${planId}`, plan: planId, ...plan })
}

/** Sees to it that somebody isn't in a plan; false for its author, who stays. */
export function leavePlan(db: Database, planId: number, userId: number): Promise<boolean> {
  return db.transaction(async (tx) => {
    await hold(tx, plans, planId)
    if (await tx.$count(plans, and(eq(plans.id, planId), eq(plans.userId, userId))))
      return false
    if (!await endMemberships(tx, and(eq(planMembers.planId, planId), eq(planMembers.userId, userId))!))
      return true
    await tx.delete(planMarks).where(and(eq(planMarks.planId, planId), eq(planMarks.userId, userId), eq(planMarks.kind, 'edit')))
    await forgetMember(tx, planId, userId)
    await tellOfDebts(tx, planId, userId)
    return true
  })
}

/** Plans in which others travel go on with the one who joined first. Answers how many did. */
export async function passOn(tx: Database, which: SQL, change: Partial<typeof plans.$inferInsert> = {}): Promise<number> {
  const others = and(eq(planMembers.planId, plans.id), ne(planMembers.userId, plans.userId))
  const heir = sql`(select ${planMembers.userId} from ${planMembers} where ${others} order by ${planMembers.at}, ${planMembers.userId} limit 1)`
  const passed = await tx.update(plans)
    .set({ ...change, userId: heir, groupId: null, isTop: false, isFinish: false, madeBy: null })
    .where(and(which, exists(tx.select().from(planMembers).where(others))))
    .returning({ id: plans.id })
  return passed.length
}

/** Sends a member away. The invitation ends with it, as he may know it. */
export function removeMember(db: Database, planId: number, userId: number): Promise<boolean> {
  return db.transaction(async (tx) => {
    const gone = await leavePlan(tx, planId, userId)
    if (gone)
      await tx.delete(planInvites).where(eq(planInvites.planId, planId))
    return gone
  })
}
