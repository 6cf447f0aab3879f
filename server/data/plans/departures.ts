import type { SQL } from 'drizzle-orm'
import type { PgColumn } from 'drizzle-orm/pg-core'
import type { Database } from '../database'
import { and, eq, exists, inArray, isNull, ne, not, or, sql } from 'drizzle-orm'
import { hold } from '../lock'
import { partedFrom } from '../people/friends'
import { bills } from '../schema/bill'
import { chats } from '../schema/chat'
import { comments } from '../schema/comment'
import { diaryPosts } from '../schema/diary'
import { materials } from '../schema/material'
import { planInvites, planLeavers, planMarks, planMembers, planPicks, planPositions, plans } from '../schema/plan'
import { users } from '../schema/user'
import { readOpen } from './billTransfers'
import { landscape } from './cards'
import { EMPTY_CONTENT } from './content'
import { forgetMember, tellOfDebts } from './news'
import { isHisAlone, peopleOfBook } from './rights'
import { summarise } from './summary'

/** Ends memberships, and remembers whose they were. */
export async function endMemberships(tx: Database, which: SQL): Promise<boolean> {
  const gone = await tx.delete(planMembers).where(which).returning({ planId: planMembers.planId, userId: planMembers.userId })
  if (gone.length)
    await tx.insert(planLeavers).values(gone).onConflictDoUpdate({ target: [planLeavers.planId, planLeavers.userId], set: { at: sql`now()` } })
  return gone.length > 0
}

async function endTravel(tx: Database, planId: number, userId: number): Promise<void> {
  if (!await endMemberships(tx, and(eq(planMembers.planId, planId), eq(planMembers.userId, userId))!))
    return
  await tx.delete(planMarks).where(and(eq(planMarks.planId, planId), eq(planMarks.userId, userId), eq(planMarks.kind, 'edit')))
  await forgetMember(tx, planId, userId)
  // He no longer sees the plan, but what is open between him and others stays his affair.
  if (await readOpen(tx, planId, userId))
    await tellOfDebts(tx, planId, userId)
}

/** Sees to it that somebody isn't in a plan; false for its author, who stays. */
export function leavePlan(db: Database, planId: number, userId: number): Promise<boolean> {
  return db.transaction(async (tx) => {
    await hold(tx, plans, planId)
    if (await tx.$count(plans, and(eq(plans.id, planId), eq(plans.userId, userId))))
      return false
    await endTravel(tx, planId, userId)
    return true
  })
}

/**
 * Plans in which others travel go on with the one who joined first, for them alone: he may have blocked nobody whom their author kept away.
 * Members from whom a block parts the author leave with him. Answers how many plans went on.
 */
export async function passOn(tx: Database, which: SQL): Promise<number> {
  const others = and(eq(planMembers.planId, plans.id), ne(planMembers.userId, plans.userId))
  const parted = await tx.select({ planId: plans.id, userId: planMembers.userId }).from(plans).innerJoin(planMembers, others).where(and(which, sql`${planMembers.userId} in ${partedFrom(plans.userId)}`))
  for (const { planId, userId } of parted)
    await endTravel(tx, planId, userId)
  const heir = sql`(select ${planMembers.userId} from ${planMembers} where ${others} order by ${planMembers.at}, ${planMembers.userId} limit 1)`
  const passed = await tx.update(plans)
    .set({
      ...{ userId: heir, showStatus: 'self', pass: '', commentShowAuth: 'in_user', groupId: null, isTop: false, isFinish: false, madeBy: null },
      copyGroup: sql`case when ${plans.copyGroup} = 'pay' then 'self' else ${plans.copyGroup} end`,
    })
    .where(and(which, exists(tx.select().from(planMembers).where(others))))
    .returning({ id: plans.id })
  await tx.delete(planInvites).where(inArray(planInvites.planId, passed.map(({ id }) => id)))
  return passed.length
}

/** For queries of plans: somebody else has one of these marks there. Whom a block parts from the author needs nothing but what he has paid for. */
export function isMarked(userId: number, ...kinds: typeof planMarks.$inferSelect['kind'][]): SQL {
  const isWelcome = or(eq(planMarks.kind, 'paid'), sql`${planMarks.userId} not in ${partedFrom(plans.userId)}`)
  return sql`exists (select 1 from ${planMarks} where ${and(eq(planMarks.planId, plans.id), ne(planMarks.userId, userId), inArray(planMarks.kind, kinds), isWelcome)})`
}

/** For queries of plans: somebody else wrote in its diary or stands in its book, member or not. */
function isShared(userId: number): SQL {
  const people = sql`select ${diaryPosts.userId} from ${diaryPosts} where ${diaryPosts.planId} = ${plans.id} union ${peopleOfBook(plans.id)}`
  return sql`exists (select 1 from ${users} where ${and(ne(users.id, userId), isNull(users.closedAt), sql`${users.id} in (${people})`)})`
}

/**
 * Plans in which nobody else travels any more go with their author, but for what others have there: the days where they use them,
 * their diary and their part in the book. Those stay for them alone.
 */
export async function clearPlans(tx: Database, userId: number, planIds: number[], isUsed: SQL): Promise<void> {
  const isThere = (planId: PgColumn) => inArray(planId, planIds)
  // An expense that others share outlives the entry that tells of it.
  await tx.update(bills).set({ diaryPostId: null }).where(and(isThere(bills.planId), eq(bills.userId, userId)))
  await tx.delete(diaryPosts).where(and(isThere(diaryPosts.planId), eq(diaryPosts.userId, userId)))
  await tx.delete(bills).where(and(isThere(bills.planId), isHisAlone(userId)))
  await tx.delete(plans).where(and(isThere(plans.id), not(isUsed), not(isShared(userId))))
  const emptied = await tx.update(plans).set({ showStatus: 'self', note: '', image: landscape, content: EMPTY_CONTENT, ...summarise({ list: [], map: {} }) }).where(and(isThere(plans.id), not(isUsed))).returning({ id: plans.id })
  for (const table of [chats, comments, materials, planMarks, planPicks, planPositions])
    await tx.delete(table).where(inArray(table.planId, emptied.map(({ id }) => id)))
  await tx.update(plans).set({ commentShowAuth: 'in_user' }).where(isThere(plans.id))
}

/** Takes away a plan in which its author travels alone. Where others need it, it stays theirs and leaves him. */
export async function abandonPlan(tx: Database, planId: number, authorId: number): Promise<void> {
  const isIt = eq(plans.id, planId)
  await clearPlans(tx, authorId, [planId], isMarked(authorId, 'paid'))
  const kept = await tx.update(plans).set({ showStatus: 'self', pass: '', copyGroup: 'self', groupId: null, madeBy: null }).where(isIt).returning({ id: plans.id })
  if (!kept.length)
    return
  await tx.delete(planInvites).where(eq(planInvites.planId, planId))
  await tx.delete(planMarks).where(and(eq(planMarks.planId, planId), eq(planMarks.userId, authorId)))
  await endTravel(tx, planId, authorId)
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
