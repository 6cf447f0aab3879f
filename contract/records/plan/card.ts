import type { Person } from '../user'

export type ShowStatus = 'all' | 'self' | 'follow' | 'pass'
export type CopyGroup = 'all' | 'follow' | 'pay' | 'self'
/** Shared, own use, draft. */
export type PlanType = '9' | '5' | '1'
export type PlanOrigin = 'user' | 'copy' | 'ai'

/** One plan as every list of plans delivers it. */
export interface PlanCardRecord {
  id: number
  name: string
  image: string
  note: string
  day: number
  /** How many items the plan has. */
  plan_count: number
  /** How many of them are places. */
  map_count: number
  plan_type: PlanType
  like_number: number
  collect_number: number
  view_number: number
  timeStr: string
  /** The reader is travelling this plan now. */
  is_ing: 0 | 1
  show_status: ShowStatus
  copy_group: CopyGroup
  copy_price: string
  get_group: PlanOrigin
  is_top: 0 | 1
  /** The reader is its author or one of its members. */
  in_plan: 0 | 1
  joinUserInfoListMini: { avatar: string }[]
  joinUserInfoListCount: number
  user_id: number
  userInfo: Person
  /** The plan this one was copied from; its own id when it is no copy. */
  writer_plan_id: number
  is_recommend: number
  city_list: string[]
  is_like: 0 | 1
  is_collect: 0 | 1
  /** 0 once the plan was removed. */
  status: number
}

/** One entry of the liked, collected and viewed plans. */
export interface PlanLogRow {
  plan_id: number
  data: PlanCardRecord
}

/** Whether others may read a plan by this who couldn't before. */
export const isOpening = (before: ShowStatus, after: ShowStatus) => after !== 'self' && before !== 'all' && before !== after
