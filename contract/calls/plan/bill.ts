import type { TripPlace } from '../../records/place'
import type { Person } from '../../records/user'
import { z } from 'zod'
import { before, call, id, money, page, search, sendKey, text, toggle } from '../../call'
import { tripPlaceFields } from '../../tripPlaceFields'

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
  /** What each of them bears; empty where nothing is shared. */
  aa_pay_price: number | ''
}

export interface BillInfo {
  all_price: number
  /** 0 where none is set. */
  budget_price: number
  /** Members, and whoever has left and stands in the book. */
  friendList: { userInfo: Person, pay_number: number }[]
}

export interface BillGroup { group_icon: string, group_name: string, price_all: number }

/** What was spent on one day, "YYYY-MM-DD". */
export interface BillDay { day: string, price_all: number }

/** The priced thing of a plan that an expense was taken from: an item, and which dish of it. */
export interface BilledItem {
  temp_id: string
  index: number
  name: string
  /** Of a place, its point, by which it is known under another name. */
  at?: string
  /** The entry of the diary that a place has its cost from: that stands in the book by itself. */
  diary_id?: number
}

/** What a change doesn't send stays as it is stored. A new one has category, price and time. */
const model = z.object({
  /** -1 for a new one. */
  id,
  plan_id: id,
  /** The writer himself, where nobody is named. */
  pay_user_id: id.optional(),
  images: z.array(z.string().max(1000)).max(9).optional(),
  group_icon: z.string().min(1, '请选择分类').max(60).optional(),
  group_name: z.string().min(1, '请选择分类').max(20).optional(),
  note: text.optional(),
  price: money.optional(),
  pay_time: id.optional(),
  ...z.object(tripPlaceFields).partial().shape,
  need_aa: toggle.optional(),
  /** Goes with `need_aa`: all members, where a shared expense names nobody. */
  aa_user_ids: z.array(id).max(500).optional(),
  /** Its writer knows that payer or participants have left the plan. */
  with_absent: toggle.optional(),
  item: z.object({ temp_id: z.string().min(1).max(40), index: id, name: z.string().max(200) }).optional(),
})

export type BillModel = z.output<typeof model>

/** The expense book that a plan's members keep together. */
export const planBillCalls = {
  'plan/bill/Info getInfo': call({ plan_id: id }).answers<BillInfo>(),
  'plan/bill/Info getGroupList': call({ plan_id: id }).answers<BillGroup[]>(),
  /** The latest day first. */
  'plan/bill/Info getDayList': call({ plan_id: id }).answers<BillDay[]>(),
  /** What of the plan, and of its diary, stands in the book already. */
  'plan/bill/Info getItemList': call({ plan_id: id }).answers<BilledItem[]>(),
  'plan/bill/Log getLogList': call({ page, search, plan_id: id, group_name: search, pay_user_id: id.optional(), day: z.iso.date().optional() }).answers<BillEntry[]>(),
  'plan/bill/Log getInfo': call({ id }).answers<BillEntry & { /** The reader keeps the book, and its writer doesn't any more, or is himself. */ may_edit: 0 | 1 }>(),
  'plan/bill/Log editData': call({ model, from: before(model), key: sendKey }).answers<number, 6>(),
  'plan/bill/Log removeLog': call({ id }).answers<boolean>(),
  'plan/bill/Config setBudgetPrice': call({ plan_id: id, price: money }).answers<boolean>(),
}
