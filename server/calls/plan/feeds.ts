/*
 * Answers the calls that list plans: public feeds, one user's plans, the reader's own and joined
 * ones, and templates. The public lists also serve readers who aren't signed in, passing an absent
 * id on to the queries; the personal ones go through ownRows or signedIn.
 */
import type { plansCalls } from '@contract/calls/plan/plans'
import type { Handler, Handlers } from '../handler'
import { browsePlans, countJoinedPlans, joinedPlans, lastEdited, ownPlans, plansOf, templatePlans } from '../../data/plans/feeds'
import { ok, ownRows, signedIn } from '../handler'

type FeedCalls = Pick<typeof plansCalls, 'plan/Plan getMyList' | 'plan/Plan getMyInPlan' | 'plan/Plan getMyInCount' | 'plan/Common getPlanHot' | 'plan/plan searchPlan' | 'plan/info getUserList' | 'plan/Plan getEditPlanShow' | 'plan/Temp getTemp'>

const browse: Handler<FeedCalls['plan/Common getPlanHot']> = async ({ db, me }, feed) => ok(await browsePlans(db, me?.id, feed))

export const feedHandlers: Handlers<FeedCalls> = {
  'plan/Common getPlanHot': browse,
  'plan/plan searchPlan': browse,

  'plan/info getUserList': async ({ db, me }, feed) => {
    // A user_id of 0 counts as none and falls back to the reader. If nobody is signed in either,
    // the answer is an empty list, not a refusal.
    const user = feed.user_id || me?.id
    return ok(user ? await plansOf(db, me?.id, user, feed) : [])
  },

  'plan/Plan getMyList': ownRows(({ db, me }, feed) => ownPlans(db, me.id, feed)),
  'plan/Plan getMyInPlan': ownRows(({ db, me }, query) => joinedPlans(db, me.id, query)),
  'plan/Plan getMyInCount': signedIn(async ({ db, me }) => ok(await countJoinedPlans(db, me.id))),
  'plan/Plan getEditPlanShow': signedIn(async ({ db, me }) => ok(await lastEdited(db, me.id))),
  'plan/Temp getTemp': async ({ db, me }) => ok(await templatePlans(db, me?.id)),
}
