/*
 * Declares the call that answers suggestions for a plan, grouped by city: each `city_name` has its
 * own `ai_list`.
 */
import { call, id } from '../call'

export interface Suggestion {
  name: string
  name_note: string
  icon_image: string
  is_hot: 0 | 1
  jump_type: 'mini' | 'path'
  appid: string
  path: string
}

export const suggestCalls = {
  /** What else the plan's cities offer. */
  'ai/Suggest getData': call({ plan_id: id }).answers<{ city_name: string, ai_list: Suggestion[] }[]>(),
}
