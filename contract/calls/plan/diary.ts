import type { TripPlace } from '../../records/place'
import type { Person } from '../../records/user'
import { call, id, page } from '../../call'

/** One entry of the diary that a plan's travellers keep together. */
export interface DiaryPost extends TripPlace {
  id: number
  plan_id: number
  user_id: number
  userInfo: Person
  title: string
  content: string
  images: string[]
  /** Unix seconds of the moment that it tells of, and the same as text. */
  user_ing_time: number
  ingWordTime: string
  /** Whether it tells of an expense, and how much that was. */
  to_bill: 0 | 1
  buy_price: number | ''
}

/** A trip in figures, as far as the reader may know them. */
export interface PlayInfo {
  title: string
  /** So many days from the first moment in the diary to the last. */
  day: number
  log_count: number
  address_count: number
  price_all: number
}

/** Readers get what the plan's `comment_show_auth` lets them see. */
export const planDiaryCalls = {
  'plan/Comment getList': call({ page, plan_id: id }).answers<DiaryPost[]>(),
  'plan/Comment getCommentCount': call({ plan_id: id }).answers<number>(),
  'plan/Comment getPlayInfo': call({ plan_id: id }).answers<PlayInfo>(),
  'plan/Comment deleteData': call({ id }).answers<boolean>(),
}
