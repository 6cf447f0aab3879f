/*
 * Serves the recommended plans: their list, one of them in detail, and the banners above them.
 * Being picked opens nothing: the detail goes by the plan's own reading rights.
 */
import type { planPickCalls } from '@contract/calls/plan/picks'
import type { Handlers } from '../handler'
import { findPick, listPicks } from '../../data/plans/picks'
import { readPlan } from '../../data/plans/plans'
import { pictures } from '../../pictures/urls'
import { ok, refuse } from '../handler'
import { readDays, toDetail } from './detail'

export const planPickHandlers: Handlers<typeof planPickCalls> = {
  'plan/Recommend getList': async ({ db, me }, { page }) => ok(await listPicks(db, me?.id, page)),

  'plan/Recommend getInfo': async ({ db, me }, { id, type }) => {
    const pick = await findPick(db, type, id)
    // With type plan the id is the plan's own number, which works without a pick; the note is then
    // left blank.
    const planId = type === 'plan' ? id : pick?.planId
    // An unknown pick gives no plan number, so nothing is read and the reply is the one for a
    // deleted plan.
    const stored = planId === undefined ? undefined : await readPlan(db, me?.id, planId)
    if (!stored)
      return refuse('计划已被删除')
    if (!stored.mayRead)
      return refuse('该计划未公开')
    return ok({
      recommend_info: { note: pick?.note ?? '' },
      plan_info: toDetail(stored, me?.id, await readDays(db, me?.id, stored)),
    })
  },

  'plan/Recommend getSwiper': () => ok([
    { image: pictures.banner('snow', { title: '攻略达人', note: '写一份好计划，每周都有人入选' }), path: '/pages/travels/weeklyPicks' },
    { image: pictures.banner('terraces', { title: '把你的旅行写下来', note: '从一个目的地开始' }), path: '/pages/travels/createGuidance' },
  ]),
}
