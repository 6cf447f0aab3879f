/*
 * Describes the gifts with fixed data and tells a signed-in user his standing, which follows from
 * his last pick alone: 0 without one, 1 within a week of it, 2 afterwards.
 */
import type { eventCalls, WeeklyStanding } from '@contract/calls/event'
import type { Handlers } from './handler'
import { lastPickOf } from '../data/plans/picks'
import { ok, signedIn } from './handler'

const WEEK = 7 * 86_400_000

const gift = (image: string, name: string) => ({ image: `/static/images/event/${image}.svg`, name })

export const eventHandlers: Handlers<typeof eventCalls> = {
  'event/Recommended getConfig': () => ok({
    goods_list: [gift('poster', '专属海报'), gift('list', '优秀计划席位'), gift('badge', '入选名单留名')],
    rule: ['/static/images/event/rules.svg'],
  }),

  'event/Recommended checkUserIsFree': signedIn(async ({ db, me }) => {
    const pick = await lastPickOf(db, me.id)
    if (!pick)
      return ok<WeeklyStanding>({ status: 0, bt_name: '看看优秀计划', path: '/pages/travels/recommend' })
    // The week runs from the moment of the pick, not by calendar days: after 6 days and 23 hours
    // the status is 1, at exactly 7 days it is 2.
    const waits = Date.now() - pick.at.getTime() < WEEK
    return ok<WeeklyStanding>({ status: waits ? 1 : 2, bt_name: waits ? '领取专属海报' : '我的专属海报', path: `/pages/travels/poster?type=recommend&id=${pick.id}` })
  }),
}
