import { z } from 'zod'
import { call, id } from '../../call'
import { reportFields } from '../feedback'

/** How the app grows, beside its aim. */
export interface Target {
  target_max: number
  user_count: number
  /** Users who came today, and within a week. */
  day_add: number
  week_add: number
  plan_count: number
  plan_views: number
}

export const userReportCalls = {
  /** Reports a user. */
  'user/Examine addLog': call({ pid: id, mode: z.literal('user'), ...reportFields }).answers<boolean>(),
  'user/Target getSysConfig': call({}).answers<Target>(),
}
