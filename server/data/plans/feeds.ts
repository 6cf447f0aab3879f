import type { InputOf } from '@contract/call'
import type { plansCalls } from '@contract/calls/plan/plans'
import type { PlanCardRecord } from '@contract/records/plan'
import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import type { Search } from '../search'
import { and, arrayContains, between, desc, eq, gt, ne, sql } from 'drizzle-orm'
import { subjectOf } from '../../services/gazetteer/meant'
import { planMembers, plans, priceOf } from '../schema/plan'
import { searchFor } from '../search'
import { listCards, named } from './cards'
import { isAuthor, isMember, maySeeCard, published } from './rights'
import { cityKey } from './summary'

/** What a feed of plans can be narrowed to. */
type Feed = InputOf<typeof plansCalls['plan/Common getPlanHot']>
type OwnFeed = InputOf<typeof plansCalls['plan/Plan getMyList']>

const WHOLE_COUNTRY = new Set(['全国', '不限'])

const byGrade = [plans.isRecommend, plans.warmth, plans.createdAt]
const byAge = [plans.createdAt]
const byPin = [plans.isTop, plans.updatedAt]

/** A plan's number, alone or behind the words with which the app passes it on and posters show it. */
const passedOn = /^(?:.*领取码:?\s*)?(\d{1,9})$/s

/** Words find plans by name, city, place and by their number, which friends pass on as a code. */
function wanted(text = ''): Search | undefined {
  // Chinese keyboards have wide figures.
  const code = passedOn.exec(text.normalize('NFKC').trim())?.[1]
  const words = code ?? subjectOf(text).trim()
  const search = WHOLE_COUNTRY.has(words) ? undefined : searchFor('plan', words)
  return search && { ...search, words: search.words.map(cityKey), code: code ? Number(code) : undefined }
}

function filters({ address_key = '', day, plan_type, show_status, copy_group, copy_price, user_id }: Feed): SQL | undefined {
  const city = address_key.trim()
  return and(
    city && !WHOLE_COUNTRY.has(city) ? arrayContains(plans.cities, [cityKey(city)]) : undefined,
    day ? between(plans.day, ...day) : undefined,
    plan_type ? eq(plans.planType, plan_type) : undefined,
    show_status ? eq(plans.showStatus, show_status) : undefined,
    copy_group ? eq(plans.copyGroup, copy_group) : undefined,
    copy_price ? and(sql`${plans.copyGroup} = 'pay'`, between(priceOf(plans), ...copy_price)) : undefined,
    user_id ? eq(plans.userId, user_id) : undefined,
  )
}

/** Meant for everybody's eyes. Plans for one's own use are found by whoever searches, and no feed shows them by itself. */
const isShared = eq(plans.planType, '9')

/** What everybody browses and searches. Whoever was given a plan's number finds it first of all, be it a draft. */
export async function browsePlans(db: Database, me: number | undefined, feed: Feed): Promise<PlanCardRecord[]> {
  const search = wanted(feed.search)
  const found = await listCards(db, me, { where: and(published, search ? undefined : isShared, filters(feed)), order: feed.is_recommend === 0 ? byAge : byGrade, page: feed.page, search })
  if (!search?.code || (feed.page ?? 1) > 1)
    return found
  const given = await listCards(db, me, { where: eq(plans.id, search.code) })
  return [...given, ...found.filter(({ id }) => id !== search.code)]
}

/** The plans of one user: all for himself, the published ones for others. */
export function plansOf(db: Database, me: number | undefined, user: number, feed: Feed): Promise<PlanCardRecord[]> {
  const open = user === me ? isAuthor(me) : published
  return listCards(db, me, { where: and(open, filters({ ...feed, user_id: user })), page: feed.page, search: wanted(feed.search) })
}

/** What a user wrote himself, pinned plans first. */
export function ownPlans(db: Database, me: number, { page, search, group_id, is_finish }: OwnFeed): Promise<PlanCardRecord[]> {
  const where = and(isAuthor(me), eq(plans.isFinish, is_finish === 1), group_id ? eq(plans.groupId, group_id) : undefined, named(search))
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

/** Names of the plans in which both travel, the latest first. */
export async function sharedPlans(db: Database, one: number, other: number): Promise<string[]> {
  return (await db.select({ name: plans.name }).from(plans).where(and(isMember(one), isMember(other))).orderBy(desc(plans.updatedAt))).map(({ name }) => name)
}

/** Those that the user can go on editing, the latest first. */
export function lastEdited(db: Database, me: number) {
  return db.select({ id: plans.id, name: plans.name, image: plans.image }).from(plans).where(isMember(me)).orderBy(desc(plans.updatedAt)).limit(10)
}

const isOpen = and(published, isShared, eq(plans.showStatus, 'all'))

/** Plans to begin one's own from. */
export function templatePlans(db: Database, me: number | undefined) {
  return db.select({ plan_id: plans.id, name: plans.name, image: plans.image }).from(plans).where(and(isOpen, maySeeCard(me), gt(plans.isRecommend, 0))).orderBy(...byGrade.map(desc)).limit(4)
}

/** An open plan that shows a newcomer what plans are like. */
export async function bestPlan(db: Database) {
  const [plan] = await db.select({ id: plans.id }).from(plans).where(isOpen).orderBy(...byGrade.map(desc)).limit(1)
  return plan
}
