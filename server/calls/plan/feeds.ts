import type { InputOf } from '@contract/call'
import type { plansCalls } from '@contract/calls/plan/plans'
import type { PlanCardRecord } from '@contract/records/plan'
import type { SQL } from 'drizzle-orm'
import type { Database } from '../../data/database'
import type { Context, Handlers } from '../handler'
import { and, arrayContains, between, desc, eq, gt, ilike, ne, or, sql } from 'drizzle-orm'
import { notBlocked } from '../../data/people/friends'
import { listCards, named } from '../../data/plans/cards'
import { isMember, published } from '../../data/plans/rights'
import { cityKey } from '../../data/plans/summary'
import { planMembers, plans } from '../../data/schema/plan'
import { containing } from '../../data/search'
import { ok, signedIn } from '../handler'

type Feed = InputOf<typeof plansCalls['plan/Common getPlanHot']>
type FeedCalls = Pick<typeof plansCalls, 'plan/Plan getMyList' | 'plan/Plan getMyInPlan' | 'plan/Plan getMyInCount' | 'plan/Common getPlanHot' | 'plan/plan searchPlan' | 'plan/info getUserList' | 'plan/Plan getEditPlanShow' | 'plan/Temp getTemp'>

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

async function browse({ db, me }: Context, feed: Feed) {
  const where = and(published, notBlocked(me?.id, plans.userId), filters(feed))
  return ok(await listCards(db, me?.id, { where, order: feed.is_recommend === 0 ? byAge : byGrade, page: feed.page }))
}

/** An open plan that shows a newcomer what plans are like. */
export async function bestPlan(db: Database) {
  const [plan] = await db.select({ id: plans.id }).from(plans).where(and(published, eq(plans.showStatus, 'all'))).orderBy(...byGrade).limit(1)
  return plan
}

export const feedHandlers: Handlers<FeedCalls> = {
  'plan/Common getPlanHot': browse,
  'plan/plan searchPlan': browse,

  'plan/info getUserList': async ({ db, me }, feed) => {
    const user = feed.user_id || me?.id
    if (!user)
      return ok<PlanCardRecord[]>([])
    return ok(await listCards(db, me?.id, { where: and(user === me?.id ? undefined : and(published, notBlocked(me?.id, plans.userId)), filters({ ...feed, user_id: user })), page: feed.page }))
  },

  'plan/Plan getMyList': async ({ db, me }, { page, search, group_id, is_finish }) => {
    if (!me)
      return ok<PlanCardRecord[]>([])
    const where = and(eq(plans.userId, me.id), eq(plans.isFinish, is_finish === 1), group_id ? eq(plans.groupId, group_id) : undefined, named(search))
    return ok(await listCards(db, me.id, { where, order: byPin, page }))
  },

  'plan/Plan getMyInPlan': async ({ db, me }, { page, search }) =>
    ok(me ? await listCards(db, me.id, { where: and(ne(plans.userId, me.id), isMember(me.id), named(search)), page }) : []),

  'plan/Plan getMyInCount': signedIn(async ({ db, me }) => {
    const others = sql`exists (select 1 from ${plans} where ${plans.id} = ${planMembers.planId} and ${plans.userId} <> ${me.id})`
    return ok(await db.$count(planMembers, and(eq(planMembers.userId, me.id), others)))
  }),

  'plan/Plan getEditPlanShow': signedIn(async ({ db, me }) =>
    ok(await db.select({ id: plans.id, name: plans.name, image: plans.image }).from(plans).where(isMember(me.id)).orderBy(desc(plans.updatedAt)).limit(10))),

  'plan/Temp getTemp': async ({ db }) =>
    ok(await db.select({ plan_id: plans.id, name: plans.name, image: plans.image }).from(plans).where(and(published, eq(plans.showStatus, 'all'), gt(plans.isRecommend, 0))).orderBy(...byGrade).limit(4)),
}
