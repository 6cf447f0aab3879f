import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import { and, eq, exists, inArray, ne, sql } from 'drizzle-orm'
import { hold } from '../lock'
import { bills, transfers } from '../schema/bill'
import { diaryPosts } from '../schema/diary'
import { planInvites, planLeavers, planMarks, planMembers, plans } from '../schema/plan'
import { readOpen } from './billTransfers'
import { forgetMember, tellOfDebts } from './news'

/** Ends memberships, and remembers whose they were. */
export async function endMemberships(tx: Database, which: SQL): Promise<boolean> {
  const gone = await tx.delete(planMembers).where(which).returning({ planId: planMembers.planId, userId: planMembers.userId })
  if (gone.length)
    await tx.insert(planLeavers).values(gone).onConflictDoUpdate({ target: [planLeavers.planId, planLeavers.userId], set: { at: sql`now()` } })
  return gone.length > 0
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
    if (await readOpen(tx, planId, userId))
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

/** What others did on a trip is no business of those who may only read its plan. */
export async function forgetTrips(tx: Database, which: SQL): Promise<void> {
  const planIds = tx.select({ id: plans.id }).from(plans).where(which)
  for (const table of [transfers, bills, diaryPosts])
    await tx.delete(table).where(inArray(table.planId, planIds))
}

/** A plan that others have paid for stays theirs to read and to copy, and leaves its author; false where nobody has. */
export async function keepForBuyers(tx: Database, planId: number, authorId: number): Promise<boolean> {
  const bought = tx.select().from(planMarks).where(and(eq(planMarks.planId, plans.id), eq(planMarks.kind, 'paid'), ne(planMarks.userId, authorId)))
  const [kept] = await tx.update(plans)
    .set({ showStatus: 'self', pass: '', copyGroup: 'self', groupId: null, madeBy: null })
    .where(and(eq(plans.id, planId), exists(bought)))
    .returning({ id: plans.id })
  if (!kept)
    return false
  await forgetTrips(tx, eq(plans.id, planId))
  await tx.delete(planInvites).where(eq(planInvites.planId, planId))
  await tx.delete(planMarks).where(and(eq(planMarks.planId, planId), eq(planMarks.userId, authorId)))
  await tx.delete(planMembers).where(eq(planMembers.planId, planId))
  await forgetMember(tx, planId, authorId)
  return true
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
