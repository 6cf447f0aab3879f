import { call, id, page, search, text } from '../../call'

/** A copy of a plan that waits for its money, with what the phone's payment app needs to take it. */
export interface CopyOrder {
  order_id: number
  /** In yuan: what will be charged. */
  price: number
  appid: string
  partnerid: string
  prepayid: string
  package: string
  noncestr: string
  timestamp: string
  sign: string
}

/** A plan of which somebody bought a copy, as it was then. */
export interface BoughtPlan {
  id: number
  /** Nothing when its author has removed it. */
  plan_id: number | null
  plan_name: string
  plan_images: string
  /** In yuan. */
  price: number
  pay_time_text: string
}

/** Copies of plans that cost something. */
export const planOrderCalls = {
  /** Everybody may sell copies who may sign in. */
  'plan/Order checkUserPay': call({}).answers<boolean>(),
  /** The reader's one order of this plan; null when there is nothing left to pay. */
  'plan/Order addAppOrder': call({ plan_id: id }).answers<CopyOrder | null>(),
  /** Whether the money has come. `receipt` is what the phone's payment app brought back. */
  'plan/Order isPaid': call({ order_id: id, receipt: text.optional() }).answers<boolean>(),
  /** What the reader has paid for, the last one first. */
  'plan/Order getOrderList': call({ page, search }).answers<BoughtPlan[]>(),
}
