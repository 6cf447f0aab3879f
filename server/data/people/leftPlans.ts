import type { Database } from '../database'
import { and, eq, inArray, notExists, or } from 'drizzle-orm'
import { clearPlans, isMarked, passOn } from '../plans/departures'
import { isInBook } from '../plans/openSums'
import { published } from '../plans/rights'
import { diaryPosts } from '../schema/diary'
import { planMarks, planMembers, plans } from '../schema/plan'

type Named = typeof planMembers | typeof planMarks | typeof diaryPosts

const isNamedIn = (db: Database, table: Named, userId: number) => inArray(plans.id, db.select({ id: table.planId }).from(table).where(eq(table.userId, userId)))

/** What he has in a trip without being in it. */
const hasPart = (db: Database, userId: number) => or(isNamedIn(db, diaryPosts, userId), isInBook(db, userId))

/** As whoever leaves a single plan does, all are held before what belongs to them: in another order the two would wait for each other. */
export async function holdPlans(tx: Database, userId: number): Promise<void> {
  const isHis = or(isNamedIn(tx, planMembers, userId), isNamedIn(tx, planMarks, userId), hasPart(tx, userId))
  await tx.select({ id: plans.id }).from(plans).where(isHis).orderBy(plans.id).for('no key update')
}

/** Plans that others need outlive their author's account; all others go with him. */
export async function leavePlans(tx: Database, userId: number): Promise<void> {
  await holdPlans(tx, userId)
  const isOwn = eq(plans.userId, userId)
  await passOn(tx, isOwn)

  const isLeft = notExists(tx.select().from(planMembers).where(eq(planMembers.planId, plans.id)))
  const left = await tx.select({ id: plans.id }).from(plans).where(or(isOwn, and(hasPart(tx, userId), isLeft)))
  const isOpen = and(eq(plans.showStatus, 'all'), published)
  await clearPlans(tx, userId, left.map(({ id }) => id), or(isMarked(userId, 'paid'), and(isOpen, isMarked(userId, 'collect', 'ing')))!)

  // Nobody follows him any more: those who have paid read on.
  await tx.update(plans).set({ showStatus: 'self' }).where(and(isOwn, eq(plans.showStatus, 'follow')))
}
