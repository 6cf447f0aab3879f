import { call, id } from '../call'

/** What a plan's readers might like in one of its cities. */
export interface CityAdvice {
  city_name: string
  ai_list: Advice[]
}

export interface Advice {
  name: string
  name_note: string
  icon_image: string
  is_hot: 0 | 1
  /** Where a tap leads: a page of the app, or a mini program by its `appid`. */
  jump_type: 'path' | 'mini'
  path: string
  appid: string
}

export const aiCalls = {
  'ai/Suggest getData': call({ plan_id: id }).answers<CityAdvice[]>(),
}
