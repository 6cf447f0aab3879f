/*
 * Lets members of a plan report, withdraw and read positions. Membership is checked on every call,
 * so whoever leaves the plan loses access at once.
 */
import type { planGpsCalls } from '@contract/calls/plan/gps'
import type { Handlers } from '../handler'
import { dropPosition, listPositions, tellPosition } from '../../data/plans/positions'
import { isMember } from '../../data/plans/rights'
import { onPlan } from '../guards'
import { ok, refuse, signedIn } from '../handler'

const outsider = refuse('您不在该计划中')

/**
 * Reading has no signedIn around it, so me may be absent there as far as the types know; isMember
 * decides alone.
 */
export const planGpsHandlers: Handlers<typeof planGpsCalls> = {
  'plan/Gps editUserGps': signedIn(onPlan(isMember, outsider, async ({ db, me }, { plan_id, latitude, longitude }) => {
    await tellPosition(db, plan_id, me.id, { latitude, longitude })
    return ok(true)
  })),
  'plan/Gps removeUserGps': signedIn(onPlan(isMember, outsider, async ({ db, me }, { plan_id }) => {
    await dropPosition(db, plan_id, me.id)
    return ok(true)
  })),
  'plan/Gps getUserGpsList': onPlan(isMember, outsider, async ({ db, me }, { plan_id }) => ok(await listPositions(db, plan_id, me?.id))),
}
