import type { Database } from '../database'
import { and, eq, exists, inArray, ne, not, or } from 'drizzle-orm'
import { forgetTrips, passOn } from '../plans/departures'
import { published } from '../plans/rights'
import { planMarks, planMembers, plans } from '../schema/plan'

/** Plans that others need outlive their author's account; all others go with him. */
export async function leavePlans(tx: Database, userId: number): Promise<void> {
  // As whoever leaves a single plan does, all are held before what belongs to them: in another order the two would wait for each other.
  const his = [planMembers, planMarks].map(table => inArray(plans.id, tx.select({ id: table.planId }).from(table).where(eq(table.userId, userId))))
  await tx.select({ id: plans.id }).from(plans).where(or(...his)).orderBy(plans.id).for('no key update')

  const isOwn = eq(plans.userId, userId)
  await passOn(tx, isOwn)

  const marked = (...kinds: typeof planMarks.$inferSelect['kind'][]) =>
    exists(tx.select().from(planMarks).where(and(eq(planMarks.planId, plans.id), ne(planMarks.userId, userId), inArray(planMarks.kind, kinds))))
  const isOpen = and(eq(plans.showStatus, 'all'), published)
  await tx.delete(plans).where(and(isOwn, not(or(marked('paid'), and(isOpen, marked('collect', 'ing')))!)))

  await forgetTrips(tx, isOwn)

  // Nobody follows him any more: those who have paid read on.
  await tx.update(plans).set({ showStatus: 'self' }).where(and(isOwn, eq(plans.showStatus, 'follow')))
}
