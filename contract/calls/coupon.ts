import type { CouponRecord } from '../records/shop'
import { z } from 'zod'
import { call, page } from '../call'

export const couponCalls = {
  /** 1 can be used, 2 was used, 3 is too old; with the product on which one may begin to spend it. */
  'coupon.mine': call({ state: z.union([z.literal(1), z.literal(2), z.literal(3)]), page }).answers<(CouponRecord & { id: number, goods_id: number })[]>(),
}
