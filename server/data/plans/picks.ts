/*
 * Reads the picks of plans that are stored, and writes none. The list joins each pick to its plan
 * and that plan's author, and keeps to what the reader may see. The two lookups of a single pick
 * have no such filter, so they also answer picks that the list hides.
 */
import type { PlanPick } from '@contract/calls/plan/picks'
import type { Database } from '../database'
import { and, desc, eq } from 'drizzle-orm'
import { authorFields, toAuthor } from '../people/author'
import { notBlocked } from '../people/friends'
import { planPicks, plans } from '../schema/plan'
import { users } from '../schema/user'
import { PAGE_SIZE } from './cards'
import { published } from './rights'

/**
 * The id settles picks of the same moment: without it, one could stand on two pages and another on
 * none.
 */
const latestFirst = [desc(planPicks.at), desc(planPicks.id)]

/** What the editors chose, as far as everybody may read it. */
export async function listPicks(db: Database, me: number | undefined, page = 1): Promise<PlanPick[]> {
  // Pages count from 1: page 3 skips 2 * PAGE_SIZE rows.
  const rows = await db.select({
    id: planPicks.id,
    plan_id: planPicks.planId,
    note: planPicks.note,
    plan: { image: plans.image, name: plans.name, note: plans.note, day: plans.day, plan_count: plans.itemCount },
    author: authorFields,
  })
    .from(planPicks)
    .innerJoin(plans, eq(plans.id, planPicks.planId))
    .innerJoin(users, eq(users.id, plans.userId))
    .where(and(published, eq(plans.showStatus, 'all'), notBlocked(me, plans.userId)))
    .orderBy(...latestFirst)
    .limit(PAGE_SIZE)
    .offset((page - 1) * PAGE_SIZE)
  return rows.map(({ plan, author, ...pick }) => ({ ...pick, planInfo: { ...plan, userInfo: toAuthor(author) } }))
}

/**
 * With 'plan' the id is the plan's, and should it have several picks, the newest answers;
 * otherwise it's the pick's own. Undefined when there is none.
 */
export async function findPick(db: Database, by: 'recommend' | 'plan', id: number) {
  const [pick] = await db.select().from(planPicks).where(eq(by === 'plan' ? planPicks.planId : planPicks.id, id)).orderBy(...latestFirst).limit(1)
  return pick
}

/** When a plan of this user was chosen last. */
export async function lastPickOf(db: Database, userId: number) {
  const [pick] = await db.select({ id: planPicks.id, at: planPicks.at })
    .from(planPicks)
    .innerJoin(plans, eq(plans.id, planPicks.planId))
    .where(eq(plans.userId, userId))
    .orderBy(...latestFirst)
    .limit(1)
  return pick
}
