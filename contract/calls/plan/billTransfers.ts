import type { Person } from '../../records/user'
import type { BillEntry } from './bill'
import { z } from 'zod'
import { call, id, money, page, search, sendKey, toggle } from '../../call'

/** How the reader stands with one of the others. */
export interface AaRelation {
  user_id: number
  userInfo: Person
  /** What the reader paid for him, and he for the reader. */
  need_give_you: number
  you_need_give: number
  /** What is open between them, and what changed hands already; of the first two, one is 0. */
  aaInfo: { needGetMoney: number, needPayMoney: number, finishGetMoney: number, finishPayMoney: number, /** Paid by the reader, as he says, and not yet confirmed. */ waitingMoney: number }
}

/** The sums of the reader's relations. */
export interface AaSummary {
  getAAMoneyAll: number
  payAAMoneyAll: number
  myPayAll: number
  notPayMonet: number
  notGetMoney: number
  finishPayAAMoneyAll: number
  finishGetMoney: number
  waitingMoney: number
  /** Paid to the reader, as others say, and not yet confirmed by him. */
  claimedMoney: number
}

/** Money that one traveller gave another. */
export interface TransferLog {
  id: number
  payUserInfo: Person
  toUserInfo: Person
  /** Who received it. */
  to_user_id: number
  /** Both have said that it came: it can't be taken out any more. */
  is_final: 0 | 1
  price: number
  note: string
  images: string[]
  timeStr: string
  /** 0 until the receiver has said whether it came, 1 when it did, -2 when it didn't. */
  status: 0 | 1 | -2
}

const withSomebody = { page, plan_id: id, aa_user_id: id }

/** Who owes whom, and how it was settled. */
export const planBillTransferCalls = {
  'plan/bill/Ainfo getPlanAAInfo': call({ plan_id: id }).answers<AaSummary>(),
  'plan/bill/Ainfo getAboutMyList': call({ plan_id: id }).answers<AaRelation[]>(),
  /** What the reader paid for somebody, and what that one paid for the reader. */
  'plan/bill/Ainfo getAAGetList': call(withSomebody).answers<BillEntry[]>(),
  'plan/bill/Ainfo getAAPayList': call(withSomebody).answers<BillEntry[]>(),

  /** Everybody's, or the reader's own: 1 what he received, 0 what he paid; with somebody, those between the two. */
  'plan/bill/Transfer getLog': call({ page, search, plan_id: id, mode: z.union([z.literal('all'), toggle]), log_user_id: z.union([z.literal(''), id]).optional() }).answers<TransferLog[]>(),
  /**
   * The reader paid somebody (0), or received from him (1). Code 6: the other one has written down such a payment already; the data is its id.
   * Sent again, `same` says whether it is that one, which both agree on then, or 0 for another one.
   */
  'plan/bill/Transfer addLog': call({
    plan_id: id,
    mode: toggle,
    to_user_id: id,
    price: money,
    note: z.string().max(60).optional(),
    images: z.array(z.string().max(1000)).max(9).optional(),
    same: id.optional(),
    key: sendKey,
  }).answers<number, 6, number>(),
  'plan/bill/Transfer changeStatus': call({ id, status: z.union([z.literal(1), z.literal(-2)]) }).answers<boolean>(),
  'plan/bill/Transfer removeLog': call({ id }).answers<boolean>(),
}
