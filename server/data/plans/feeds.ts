import type { InputOf } from '@contract/call'
import type { plansCalls } from '@contract/calls/plan/plans'
import type { PlanCardRecord } from '@contract/records/plan'
import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import { and, arrayContains, between, desc, eq, gt, ilike, ne, or, sql } from 'drizzle-orm'
import { notBlocked } from '../people/friends'
import { planMembers, plans } from '../schema/plan'
import { containing } from '../search'
import { listCards, named } from './cards'
import { isMember, published } from './rights'
import { cityKey } from './summary'

/** What a feed of plans can be narrowed to. */
type Feed = InputOf<typeof plansCalls['plan/Common getPlanHot']>
type OwnFeed = InputOf<typeof plansCalls['plan/Plan getMyList']>

const WHOLE_COUNTRY = new Set(['全国', '不限'])

const byGrade = [desc(plans.isRecommend), desc(sql`${plans.likeNumber} + ${plans.collectNumber}`), desc(plans.createdAt)]
const byAge = [desc(plans.createdAt)]
const byPin = [desc(plans.isTop), desc(plans.updatedAt)]

/** Words find plans by name, city, place and by their number, which friends pass on as a code. */
function found(search = ''): SQL | undefined {
  const words = search.trim()
  if (!words || WHOLE_COUNTRY.has(words))
    return undefined
  const code = /^\d{1,9}$/.test(words) ? eq(plans.id, Number(words)) : undefined
  // Only an open plan is found by what its days hold.
  const inside = and(eq(plans.showStatus, 'all'), ilike(plans.keywords, containing(cityKey(words))))
  return or(ilike(plans.name, containing(words)), arrayContains(plans.cities, [cityKey(words)]), inside, code)
}

function filters({ address_key = '', day, show_status, copy_group, copy_price, user_id, search }: Feed): SQL | undefined {
  const city = address_key.trim()
  return and(
    found(search),
    city && !WHOLE_COUNTRY.has(city) ? arrayContains(plans.cities, [cityKey(city)]) : undefined,
    day ? between(plans.day, ...day) : undefined,
    show_status ? eq(plans.showStatus, show_status) : undefined,
    copy_group ? eq(plans.copyGroup, copy_group) : undefined,
    copy_price ? between(sql`nullif(${plans.copyPrice}, '')::numeric`, ...copy_price) : undefined,
    user_id ? eq(plans.userId, user_id) : undefined,
  )
}

/** What everybody browses and searches. */
export function browsePlans(db: Database, me: number | undefined, feed: Feed): Promise<PlanCardRecord[]> {
  const where = and(published, notBlocked(me, plans.userId), filters(feed))
  return listCards(db, me, { where, order: feed.is_recommend === 0 ? byAge : byGrade, page: feed.page })
}

/** The plans of one user: all for himself, the published ones for others. */
export function plansOf(db: Database, me: number | undefined, user: number, feed: Feed): Promise<PlanCardRecord[]> {
  const open = user === me ? undefined : and(published, notBlocked(me, plans.userId))
  return listCards(db, me, { where: and(open, filters({ ...feed, user_id: user })), page: feed.page })
}

/** What a user wrote himself, pinned plans first. */
export function ownPlans(db: Database, me: number, { page, search, group_id, is_finish }: OwnFeed): Promise<PlanCardRecord[]> {
  const where = and(eq(plans.userId, me), eq(plans.isFinish, is_finish === 1), group_id ? eq(plans.groupId, group_id) : undefined, named(search))
  return listCards(db, me, { where, order: byPin, page })
}

/** Other people's plans in which the user travels. */
export function joinedPlans(db: Database, me: number, { page, search }: { page?: number, search?: string }): Promise<PlanCardRecord[]> {
  return listCards(db, me, { where: and(ne(plans.userId, me), isMember(me), named(search)), page })
}

export function countJoinedPlans(db: Database, me: number): Promise<number> {
  const others = sql`exists (select 1 from ${plans} where ${plans.id} = ${planMembers.planId} and ${plans.userId} <> ${me})`
  return db.$count(planMembers, and(eq(planMembers.userId, me), others))
}

/** Those that the user can go on editing, the latest first. */
export function lastEdited(db: Database, me: number) {
  return db.select({ id: plans.id, name: plans.name, image: plans.image }).from(plans).where(isMember(me)).orderBy(desc(plans.updatedAt)).limit(10)
}

const isOpen = and(published, eq(plans.showStatus, 'all'))

/** Plans to begin one's own from. */
export function templatePlans(db: Database) {
  return db.select({ plan_id: plans.id, name: plans.name, image: plans.image }).from(plans).where(and(isOpen, gt(plans.isRecommend, 0))).orderBy(...byGrade).limit(4)
}

/** An open plan that shows a newcomer what plans are like. */
export async function bestPlan(db: Database) {
  const [plan] = await db.select({ id: plans.id }).from(plans).where(isOpen).orderBy(...byGrade).limit(1)
  return plan
}
