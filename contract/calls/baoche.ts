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
  /** Once he is known. */
  work_name: string
  /** The city in which the car is wanted, and then the whole way. */
  route: string
}

/** Where the car is wanted. */
const city_code = z.coerce.string().max(20).optional()

export const baocheCalls = {
  'baoche/Order getPreOrderInfo': call({ id, city_code }).answers<CarOffer & { city_name: string }>(),
  'baoche/Order subOrder': call({
    id,
    city_code,
    user_name: z.string().trim().min(1, '请输入姓名').max(5, '姓名最多5个字'),
    user_phone: z.string().trim().min(1, '请填写电话').regex(/^\d{5,11}$/, '请输入正确的电话'),
    key: sendKey,
  }).answers<number>(),
  'baoche/Order getOrderList': call({ page, search, order_status: z.literal(['all', 0, 1, 2, 3, 4]) }).answers<CarOrder[]>(),
  'baoche/Order getOrderInfo': call({ id }).answers<CarOrder>(),
}
