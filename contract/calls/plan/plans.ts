import type { LockedPlan, PlanCardRecord, PlanContent, PlanDetail, PlanType } from '../../records/plan'
import { z } from 'zod'
import { call, id, number, page, search, sendKey, text, toggle } from '../../call'

const empty = z.literal('')
const days = z.union([empty, z.tuple([id, id])]).optional()
const prices = z.union([empty, z.tuple([number, number])]).optional()
const seconds = z.union([empty, number.transform(Math.floor)])

/** Days with lists of items, each with its value; what a value holds is the editors' affair. */
function isContent(content: unknown): boolean {
  const days = (content as Partial<PlanContent> | undefined)?.list
  return Array.isArray(days) && days.every(day => Array.isArray(day?.componentList) && day.componentList.every(item => item?.value && typeof item.value === 'object'))
}

/** The fields of a plan that a save may send; the stored value stays where one is absent. */
const model = z.object({
  id,
  name: z.string().max(100),
  image: z.string().max(1000),
  note: z.string().max(2000),
  plan_json: z.custom<PlanContent>(isContent),
  show_status: z.enum(['all', 'self', 'follow', 'pass']),
  pass: z.string().max(15),
  copy_group: z.enum(['all', 'follow', 'pay', 'self']),
  copy_price: z.union([z.string().regex(/^(\d{1,8}(\.\d{0,2})?)?$/), z.number().min(0).max(99_999_999.99)]).transform(String),
  price: z.union([z.string().max(20), z.number()]).transform(String),
  plan_type: z.union([z.enum(['1', '5', '9']), z.literal([1, 5, 9])]).transform(value => String(value) as PlanType),
  start_time: seconds,
  comment_show_auth: z.string().max(20),
  get_group: z.enum(['user', 'copy', 'ai']),
  /** Of the plan that this was made from. Without it, the save takes the place of whatever stands there. */
  version: z.number().int(),
}).partial().required({ id: true })

export type PlanModel = z.output<typeof model>

/** What the feeds of plans can be narrowed to; empty means everything. */
const feed = {
  page,
  search,
  tag: text.optional(),
  user_id: z.union([empty, id]).optional(),
  is_search: toggle.optional(),
  address_key: search,
  is_recommend: toggle.optional(),
  day: days,
  /** "9" leaves out plans for their authors' own use, which a search finds too. */
  plan_type: z.literal('9').optional(),
  show_status: z.enum(['', 'all', 'pass', 'follow']).optional(),
  copy_group: z.enum(['', 'all', 'follow', 'pay', 'self']).optional(),
  copy_price: prices,
}

export const plansCalls = {
  /** Code 3: the plan is closed to the reader. No data and the text 内容不存在: there has never been such a plan. */
  'plan/Plan getData': call({ plan_id: id, mini: toggle.optional() }).answers<PlanDetail | null, 3, LockedPlan>(),
  /**
   * `key` names the editing that saves: sent again, because an answer was lost, a new plan stays one, and a save follows its own.
   * Code 6: it was saved elsewhere meanwhile, and nothing was changed; the data is the plan's id.
   */
  'plan/Plan editPlan': call({ model, key: sendKey }).answers<number, 6, number>(),
  /** The plan that an editing has begun, when its answer was lost; 0 when it never arrived. */
  'plan/Plan getBegun': call({ key: sendKey }).answers<number>(),
  'plan/Plan editImage': call({ plan_id: id, image: z.string().max(1000) }).answers<boolean>(),
  /** Code 3: copying is forbidden; 4: follow the author first; 5: pay first. */
  'plan/Plan copyPlan': call({ plan_id: id, name: z.string().max(100).optional() }).answers<number, 3 | 4 | 5>(),
  'plan/Plan removePlan': call({ plan_id: id }).answers<boolean>(),
  'plan/Plan editTop': call({ id, mode: toggle }).answers<0 | 1>(),
  'plan/Plan setPlanFinish': call({ plan_id: id, mode: toggle }).answers<0 | 1>(),
  'plan/Plan getEditPlanShow': call({}).answers<{ id: number, name: string, image: string }[]>(),
  'plan/Temp getTemp': call({}).answers<{ plan_id: number, name: string, image: string }[]>(),

  'plan/Plan getMyList': call({ page, search, group_id: z.union([empty, id]).optional(), is_finish: toggle.optional() }).answers<PlanCardRecord[]>(),
  'plan/Plan getMyInPlan': call({ page, search }).answers<PlanCardRecord[]>(),
  'plan/Plan getMyInCount': call({}).answers<number>(),
  'plan/Common getPlanHot': call(feed).answers<PlanCardRecord[]>(),
  'plan/plan searchPlan': call(feed).answers<PlanCardRecord[]>(),
  'plan/info getUserList': call(feed).answers<PlanCardRecord[]>(),
}
