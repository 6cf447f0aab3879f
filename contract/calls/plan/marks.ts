import type { OngoingTrip, PlanLogRow, TickRecord } from '../../records/plan'
import type { Person } from '../../records/user'
import { z } from 'zod'
import { call, id, page, search, toggle } from '../../call'

const tick = { index: id, name: z.string() }

/** What each reader keeps of a plan for himself: likes, collections, trips, views, ticks, the editor's mark. */
export const planMarkCalls = {
  'plan/Like edit': call({ plan_id: id, type: toggle }).answers<0 | 1>(),
  'plan/Like getList': call({ page, search }).answers<PlanLogRow[]>(),
  'plan/Collect edit': call({ plan_id: id, type: toggle }).answers<0 | 1>(),
  'plan/Collect getList': call({ page, search }).answers<PlanLogRow[]>(),

  'plan/View addView': call({ plan_id: id }).answers<boolean>(),
  'plan/View getLog': call({ page, search }).answers<PlanLogRow[]>(),
  'plan/View removeLog': call({ plan_id: id }).answers<boolean>(),

  'plan/Ing edit': call({ plan_id: id, type: toggle }).answers<0 | 1>(),
  'plan/Ing getList': call({ page, search }).answers<OngoingTrip[]>(),
  'plan/Ing getCount': call({}).answers<number>(),

  'plan/Pass addPlan': call({ plan_id: id, pass: z.string().max(15) }).answers<boolean>(),

  /** Tells that the user edits the plan. Answers when it was saved last, in ms. */
  'plan/Edit editData': call({ plan_id: id }).answers<number>(),
  'plan/Edit getNowEdit': call({ plan_id: id }).answers<Person | null>(),
  'plan/Edit userCanEdit': call({ plan_id: id }).answers<boolean>(),

  'plan/Cache getInventory': call({ plan_id: id }).answers<{ data_json: TickRecord }>(),
  /** `change` sets or clears one tick and leaves the others alone; `data_json` replaces them all. */
  'plan/Cache editInventory': call({
    plan_id: id,
    change: z.object({ ...tick, temp_id: z.string().max(20), isOk: z.boolean() }).optional(),
    data_json: z.union([z.record(z.string(), z.array(z.object(tick))), z.array(z.never())]).optional(),
  }).answers<boolean>(),
}
