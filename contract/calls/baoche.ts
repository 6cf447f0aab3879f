import { z } from 'zod'
import { call, id, page, search, sendKey } from '../call'

/** A car with its driver for a day. */
export interface CarOffer {
  appointment_day: string
  goods_name: string
  goods_price: number
  all_price: number
  /** The deposit. */
  price: number
}

export interface CarOrder extends CarOffer {
  id: number
  /** Not paid, route being settled, waiting for the day, under way, done. */
  status: 0 | 1 | 2 | 3 | 4
  timeStr: string
  user_name: string
  user_phone: string
  /** Driver and route, once they are settled. */
  work_name: string
  route: string
}

export const baocheCalls = {
  'baoche/Order getPreOrderInfo': call({ id }).answers<CarOffer>(),
  'baoche/Order subOrder': call({
    id,
    user_name: z.string().trim().min(1, '请输入姓名').max(5, '姓名最多5个字'),
    user_phone: z.string().trim().min(1, '请填写电话').regex(/^\d{5,11}$/, '请输入正确的电话'),
    key: sendKey,
  }).answers<number>(),
  'baoche/Order getOrderList': call({ page, search, order_status: z.literal(['all', 0, 1, 2, 3, 4]) }).answers<CarOrder[]>(),
  'baoche/Order getOrderInfo': call({ id }).answers<CarOrder>(),
}
