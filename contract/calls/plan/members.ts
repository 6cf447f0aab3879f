import type { PlanMember } from '../../records/plan'
import { z } from 'zod'
import { call, id, page, search, text, toggle } from '../../call'

const shareGroup = z.enum(['all', 'pass'])

/** Whoever has the invitation may know which plan it is to, also a private one. */
interface Invitation {
  plan_id: number
  share_group: 'all' | 'pass'
  end_time_text: string
  name: string
  image: string
}

export const planMemberCalls = {
  'plan/Friend userIsInPlan': call({ plan_id: id }).answers<boolean>(),
  /** Everybody in the plan, the reader first; for members also whoever has left: what was spent may be his affair. */
  'plan/Friend getPlanUserList': call({ plan_id: id, search, with_left: toggle.optional() }).answers<PlanMember[]>(),
  'plan/Friend addFriend': call({ plan_id: id, add_user_id: id }).answers<boolean>(),
  'plan/Friend removeUser': call({ plan_id: id, add_user_id: id }).answers<boolean>(),
  'Plan/plan outPlan': call({ plan_id: id }).answers<boolean>(),

  /** Makes the plan's invitation or changes its terms, and answers its id. */
  'plan/Friend addShareLog': call({ plan_id: id, share_group: shareGroup, user_list: text.optional(), pass: z.string().max(15).optional() }).answers<string>(),
  'plan/Friend getShareInfo': call({ id: z.coerce.string() }).answers<Invitation>(),
  /** Accepts an invitation and answers the plan's id. */
  'plan/Friend addPlan': call({ id: z.coerce.string(), pass: text.optional() }).answers<number>(),
}

export interface PlanGroup {
  id: number
  name: string
  note: string
  image: string
}

/** The collections in which a user files his own plans. */
export const planGroupCalls = {
  'plan/Group getList': call({ page, search }).answers<PlanGroup[]>(),
  'plan/Group editData': call({ model: z.object({ id, name: z.string().trim().min(1, '请输入合集名称').max(50), note: text.optional(), image: text.optional() }) }).answers<number>(),
  'plan/Group removeData': call({ id }).answers<boolean>(),
  'plan/Group editPlanGroup': call({ plan_id: id, group_id: id }).answers<boolean>(),
}
