import type { PlanItemRecord } from '../../records/plan'
import { z } from 'zod'
import { call, id, page, search, sendKey, text } from '../../call'

export interface MaterialGroup { id: number, name: string }

/** A plan item that is kept for later. */
export interface MaterialRecord {
  id: number
  components_type: string
  components_json: PlanItemRecord
}

/** One that the members of a plan share, with whoever put it there. */
export interface SharedMaterial extends MaterialRecord {
  userInfo: { avatar: string, nickname: string }
}

const components_type = z.string().min(1).max(30)
const components_json = z.custom<Partial<PlanItemRecord>>(item => typeof item === 'object' && item !== null && 'value' in item, '素材内容有误')
/** What it was made from: what others have changed since stays. */
const from = components_json.optional()
const kind = z.string().max(30).optional()

/** A user keeps his in groups of his own; group 0 is there for everybody. A plan has some for all its members. */
export const planMaterialCalls = {
  'plan/material/Group getList': call({ page, search }).answers<MaterialGroup[]>(),
  'plan/material/Group addData': call({ name: text }).answers<number>(),
  'plan/material/Group getInfo': call({ id }).answers<{ name: string }>(),
  'plan/material/Group editName': call({ id, name: text }).answers<boolean>(),
  /** What was in the group stays, in group 0. */
  'plan/material/Group removeData': call({ id }).answers<boolean>(),

  'plan/material/Oneself getList': call({ page, search, components_type: kind, group_id: id }).answers<MaterialRecord[]>(),
  'plan/material/Oneself addData': call({ group_id: id, components_type, components_json, key: sendKey }).answers<number>(),
  /** Code 6 when the same was changed elsewhere since: it carries the item as it is now. */
  'plan/material/Oneself editData': call({ id, group_id: id, components_json, from, key: sendKey }).answers<boolean, 6, PlanItemRecord>(),
  'plan/material/Oneself removeData': call({ id }).answers<boolean>(),

  'plan/material/Cache getList': call({ page, plan_id: id, components_type: kind }).answers<SharedMaterial[]>(),
  'plan/material/Cache addData': call({ plan_id: id, components_type, components_json, key: sendKey }).answers<number>(),
  'plan/material/Cache editData': call({ plan_id: id, id, components_json, from, key: sendKey }).answers<boolean, 6, PlanItemRecord>(),
  'plan/material/Cache removeData': call({ plan_id: id, id }).answers<boolean>(),
}
