import type { Person } from '../records/user'
import { z } from 'zod'
import { call, id, page, search, sendKey, text } from '../call'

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

/** A moment by the clock where it is. */
export type TicketTime = Record<'年' | '月' | '日' | '时' | '分', number | string>

export interface TicketPlace {
  longitude: number
  latitude: number
  province: string
  city: string
  district: string
  /** The address. */
  name: string
}

/** What a ticket says, by the names that tickets use. What isn't sure is missing. */
export type TicketReading = { 类型: '机票' | '动车' }
  & Partial<Record<'座位' | '航班号' | '航司名' | '登机口' | '出发机场' | '到达机场' | '动车次' | '动车名' | '检票口' | '出发车站' | '到达车站', string>>
  & Partial<Record<'出发时间' | '到达时间', TicketTime>>
  & Partial<Record<'出发机场位置' | '到达机场位置' | '出发车站位置' | '到达车站位置', TicketPlace>>
  & { 花费?: number | string, /** More tickets of the same text. */ 其他?: TicketReading[] }

/** Pasted notes are taken whole: a table whose corner is empty begins with a tab. */
const content = z.string().overwrite(text => text.replace(/^\s*\n/, '').trimEnd()).min(1).max(100_000)

export const aiCalls = {
  'ai/Suggest getData': call({ plan_id: id }).answers<CityAdvice[]>(),

  /** Both answer the id of the task that works on it; `getLogInfo` tells when it is done. */
  'ai/Journey aiPlan': call({ content, key: sendKey }).answers<number>(),
  'ai/Journey textToAiAuto': call({ content, key: sendKey }).answers<number>(),
  'ai/Journey getLogList': call({ page, search }).answers<AiTask[]>(),
  'ai/Journey getLogInfo': call({ id }).answers<AiTaskDetail>(),
  /** The lines of text in an uploaded picture, as the JSON text of a list. */
  'ai/Journey getImgText': call({ url: z.string().max(1000) }).answers<string>(),

  /** A flight or train ticket by its text or its uploaded photo; no type where there is no ticket to be read. */
  'ai/Journey getTicketInfoFromText': call({ content: z.string().trim().min(1).max(500) }).answers<TicketReading | Record<string, never>>(),
  'ai/Journey getTicketInfo': call({ url: z.string().max(1000) }).answers<TicketReading | Record<string, never>>(),

  'ai/Plan foodHot': call({ province_name: text, city_name: text }).answers<string>(),
}
