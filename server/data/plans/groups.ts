/*
 * Lists, saves and deletes a user's plan groups, and puts plans into them. Each query on the
 * groups matches or writes `userId`, so another user's group behaves like a missing one: the
 * caller gets undefined or false, not an error.
 */
import type { PlanGroup } from '@contract/calls/plan/members'
import type { Database } from '../database'
import { and, desc, eq } from 'drizzle-orm'
import { planGroups, plans } from '../schema/plan'
import { PAGE_SIZE } from './cards'

export function listGroups(db: Database, userId: number, page = 1): Promise<PlanGroup[]> {
  const { id, name, note, image } = planGroups
  // A page here is five times `PAGE_SIZE`, so the offset needs the same factor: page 2 skips
  // exactly the rows of page 1.
  return db.select({ id, name, note, image }).from(planGroups).where(eq(planGroups.userId, userId)).orderBy(desc(id)).limit(PAGE_SIZE * 5).offset((page - 1) * PAGE_SIZE * 5)
}

/** Makes a collection (id -1) or renames the user's own; answers its id, or nothing when it isn't his. */
export async function saveGroup(db: Database, userId: number, { id, ...fields }: { id: number, name: string, note?: string, image?: string }): Promise<number | undefined> {
  // Drizzle leaves undefined fields out of `set`, so a rename without `note` or `image` keeps the
  // stored ones.
  const [row] = id > 0
    ? await db.update(planGroups).set(fields).where(and(eq(planGroups.id, id), eq(planGroups.userId, userId))).returning({ id: planGroups.id })
    : await db.insert(planGroups).values({ ...fields, userId }).returning({ id: planGroups.id })
  return row?.id
}

export async function removeGroup(db: Database, userId: number, id: number): Promise<boolean> {
  const gone = await db.delete(planGroups).where(and(eq(planGroups.id, id), eq(planGroups.userId, userId))).returning({ id: planGroups.id })
  return gone.length > 0
}

/** Files a plan in one of the user's collections; false when that isn't his. */
export async function filePlan(db: Database, userId: number, planId: number, groupId: number): Promise<boolean> {
  const own = await db.select({ id: planGroups.id }).from(planGroups).where(and(eq(planGroups.id, groupId), eq(planGroups.userId, userId)))
  // Leaving here keeps the plan in its former group.
  if (!own.length)
    return false
  await db.update(plans).set({ groupId }).where(eq(plans.id, planId))
  return true
}
