import type { PlanDetail } from '../../records/plan'
import type { Author } from '../../records/user'
import { z } from 'zod'
import { call, id, page, search } from '../../call'

/** A plan that the editors have chosen, with their reason. */
export interface PlanPick {
  id: number
  plan_id: number
  note: string
  planInfo: { image: string, name: string, note: string, day: number, plan_count: number, userInfo: Author }
}

export interface PickBanner { image: string, path: string }

export const planPickCalls = {
  /** The latest choice first. */
  'plan/Recommend getList': call({ page, search }).answers<PlanPick[]>(),
  /** One choice, by its own id or by that of its plan; a plan that nobody chose has no reason. */
  'plan/Recommend getInfo': call({ id, type: z.enum(['recommend', 'plan']) }).answers<{ recommend_info: { note: string }, plan_info: PlanDetail }>(),
  'plan/Recommend getSwiper': call({}).answers<PickBanner[]>(),
}
