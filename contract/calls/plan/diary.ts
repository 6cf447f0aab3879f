import { call, id, page } from '../../call'

/** One entry of the diary that a plan's travellers keep together. */
export interface DiaryPost {
  id: number
  plan_id: number
  user_id: number
  userInfo: { id: number, avatar: string, nickname: string }
  title: string
  content: string
  images: string[]
  province_name: string
  city_name: string
  area_name: string
  address: string
  address_name: string
  latitude: number | ''
  longitude: number | ''
  /** Unix seconds of the moment that it tells of, and the same as text. */
  user_ing_time: number
  ingWordTime: string
}

/** Readers get what the plan's `comment_show_auth` lets them see. */
export const planDiaryCalls = {
  'plan/Comment getList': call({ page, plan_id: id }).answers<DiaryPost[]>(),
  'plan/Comment getCommentCount': call({ plan_id: id }).answers<number>(),
}
