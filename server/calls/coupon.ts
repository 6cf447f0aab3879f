/*
 * Lists the caller's coupons by state and page, and gives every row the same goods to lead to.
 */
import type { couponCalls } from '@contract/calls/coupon'
import type { Handlers } from './handler'
import { listCoupons } from '../data/shop/coupons'
import { firstGoods } from '../data/shop/goods'
import { ok, signedIn } from './handler'

export const couponHandlers: Handlers<typeof couponCalls> = {
  'coupon.mine': signedIn(async ({ db, me }, { state, page }) => {
    const [rows, goods_id] = [await listCoupons(db, me.id, state, page), await firstGoods(db)]
    // The user's own coupon id is repeated as `id`, replacing any `id` the row had.
    return ok(rows.map(coupon => ({ ...coupon, id: coupon.user_coupons_id, goods_id })))
  }),
}
