import type { TripPlace } from '../../records/place'
import type { Person } from '../../records/user'
import { z } from 'zod'
import { call, id, page, search } from '../../call'

/** One expense of a trip. */
export interface BillEntry extends TripPlace {
  id: number
  plan_id: number
  /** Who wrote it down. */
  user_id: number
  user_info: Person
  /** Who paid. */
  pay_user_info: Person
  images: string[]
  /** Its category, by icon and name. */
  group_icon: string
  group_name: string
  note: string
  price: number
  /** Unix seconds, the same as text, and the day as its list groups it. */
  pay_time: number
  pay_time_text: string
  dayTimeStr: string
  need_aa: 0 | 1
  aa_user_list: Person[]
  /** What each of them pays; empty where nothing is shared. */
  aa_pay_price: number | ''
}

export interface BillInfo {
  all_price: number
  /** 0 where none is set. */
  budget_price: number
  friendList: { userInfo: Person, pay_number: number }[]
}

export interface BillGroup { group_icon: string, group_name: string, price_all: number }

/** The expense book that a plan's members keep together. */
export const planBillCalls = {
  'plan/bill/Info getInfo': call({ plan_id: id }).answers<BillInfo>(),
  'plan/bill/Info getGroupList': call({ plan_id: id }).answers<BillGroup[]>(),
  'plan/bill/Log getLogList': call({ page, search, plan_id: id, group_name: search, pay_user_id: id.optional() }).answers<BillEntry[]>(),
  'plan/bill/Config setBudgetPrice': call({ plan_id: id, price: z.coerce.number().min(0).max(1e9) }).answers<boolean>(),
}
