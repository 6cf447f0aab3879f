import type { Person } from '../records/user'
import { z } from 'zod'
import { call, id, page, search, text } from '../call'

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

/** Something that the planner works on, or has worked on, for a user. */
export interface AiTask {
  id: number
  group: '行程规划' | '文本识别2.0' | '小红书识别' | '文本识别'
  /** Failed, under way, done. */
  status: -2 | 0 | 1
  /** Of the outcome. */
  name: string
  /** What the user asked for. */
  content: string
  timeStr: string
  /** Why it failed. */
  reason: string
}

export interface AiTaskDetail extends AiTask {
  /** JSON text: a `PlanProposal`, or a `PlaceProposal` in the group 文本识别; empty until the task is done. */
  request: string
  userInfo: Person
}

/** Pasted notes are taken whole. */
const content = z.string().trim().min(1).max(100_000)

export const aiCalls = {
  'ai/Suggest getData': call({ plan_id: id }).answers<CityAdvice[]>(),

  /** Both answer the id of the task that works on it; `getLogInfo` tells when it is done. */
  'ai/Journey aiPlan': call({ content }).answers<number>(),
  'ai/Journey textToAiAuto': call({ content }).answers<number>(),
  'ai/Journey getLogList': call({ page, search }).answers<AiTask[]>(),
  'ai/Journey getLogInfo': call({ id }).answers<AiTaskDetail>(),
  /** The lines of text in an uploaded picture, as the JSON text of a list. */
  'ai/Journey getImgText': call({ url: z.string().max(1000) }).answers<string>(),

  'ai/Plan foodHot': call({ province_name: text, city_name: text }).answers<string>(),
}
