import type { Person } from '../user'
import type { PlanCardRecord, ShowStatus } from './card'
import type { PlanRecord } from './model'

/** The author of a plan as its readers see him. */
export interface PlanAuthor extends Person {
  is_follow: boolean
}

/** A whole plan as its readers get it. */
export interface PlanDetail extends Omit<PlanRecord, 'id'> {
  id: number
  user_id: number
  userInfo: PlanAuthor
  /** The covers to show: the plan's own, then pictures of its places. */
  images: string[]
  is_like: boolean
  like_number: number
  is_collect: boolean
  collect_number: number
  discuss_count: number
  is_ing: boolean
  is_recommend: number
  /** The reader may put its items into material libraries. */
  is_add_item: boolean
  /** The reader is its author or one of its members. */
  user_in_plan: boolean
  /** Somebody wrote in its chat, and the reader hasn't been there since. */
  has_new_msg: boolean
  writer_plan_id: number
  writer_user_id: number
  copy_all_number: number
  plan_count: number
  map_count: number
  timeStr: string
  start_time_text: string
  /** Grows by one with every save. */
  version: number
  /** Unix seconds of the last save. */
  updatetime: number
}

/** All that a reader learns of a plan that is closed to him. */
export interface LockedPlan {
  name: string
  image: string
  show_status: Exclude<ShowStatus, 'all'>
  userInfo: PlanAuthor
}

/** One trip that the reader is on. */
export interface OngoingTrip {
  plan_id: number
  data: PlanCardRecord
  in_plan: 0 | 1
  play_info: { user_count: number, price_all: number, log_count: number }
}

/** A user's ticks of a plan's checklists, by the checklist's `temp_id`. */
export type TickRecord = Record<string, { index: number, name: string }[]>

export interface PlanMember {
  user_id: number
  userInfo: Person
  has_left?: true
}
