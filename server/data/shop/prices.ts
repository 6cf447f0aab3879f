import type { DeliveryType } from '@contract/records/shop'

// Everything here is in cents.

const POSTAGE = 800
const FREE_FROM = 9900

/** The coupons that every account gets. */
export const couponKinds = {
  ten: { name: '新人券', amount: 1000, enough: 5000, description: '全场通用，每单限用一张' },
  five: { name: '小小心意', amount: 500, enough: 2000, description: '全场通用，每单限用一张' },
}

export type Coupon = Pick<typeof couponKinds.ten, 'amount' | 'enough'>

interface Priced { cents: number, count: number }

export const sumOf = (lines: Priced[]) => lines.reduce((sum, { cents, count }) => sum + cents * count, 0)

/** What an order costs. A coupon that asks for more than this takes nothing off. */
export function reckon(lines: Priced[], delivery: DeliveryType, coupon?: Coupon) {
  const goods = sumOf(lines)
  const discount = coupon && goods >= coupon.enough ? Math.min(coupon.amount, goods) : 0
  /** Before what is waived of it. */
  const fullPostage = delivery === 'express' || delivery === 'store' ? POSTAGE : 0
  const postage = goods >= FREE_FROM ? 0 : fullPostage
  return { goods, discount, fullPostage, postage, total: goods - discount + postage }
}

interface Paid {
  goods: number
  postage: number
  total: number
  /** The refunded goods at their prices, and what was paid back for them. */
  returned: number
  refunded: number
}

/**
 * What is paid back when more goods are returned: their share of what was paid for all goods. Each refund is the
 * difference of two running totals, so that all of them together are to the cent what was paid. The postage
 * goes back too when the order is void: nothing of it ever comes.
 */
export function refundOf(order: Paid, value: number, isVoid: boolean): number {
  const returned = order.returned + value
  const due = isVoid ? order.total : Math.floor((order.total - order.postage) * returned / order.goods)
  return due - order.refunded
}
