import type { PlanItemRecord } from '../../records/plan'
import { z } from 'zod'
import { call, id, page, search, text } from '../../call'

export interface MaterialGroup { id: number, name: string }

/** Plan items that a user keeps for later, in groups of his own; group 0 is there for everybody. */
export const planMaterialCalls = {
  'plan/material/Group getList': call({ page, search }).answers<MaterialGroup[]>(),
  'plan/material/Group addData': call({ name: text }).answers<number>(),
  'plan/material/Oneself addData': call({
    components_type: z.string().min(1).max(30),
    components_json: z.custom<Partial<PlanItemRecord>>(item => typeof item === 'object' && item !== null && 'value' in item, '素材内容有误'),
    group_id: id,
  }).answers<number>(),
}
