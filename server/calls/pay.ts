/*
 * Starts the payment of a shop order and tells whether it is paid. The balance is taken at once;
 * for another way pay.start hands out the provider's parameters, and pay.isPaid later asks that
 * provider and books what it confirms. Orders are looked up under the caller's id.
 */
import type { payCalls } from '@contract/calls/pay'
import type { Handlers } from './handler'
import { expireOrders } from '../data/shop/keepShop'
import { findOrder, payFromBalance, takePayment } from '../data/shop/orders'
import { paymentProvider } from '../services/payment'
import { ok, refuse, signedIn } from './handler'

export const payHandlers: Handlers<typeof payCalls> = {
  'Pay/WxPay miniPayOrder': () => refuse('暂未开放'),

  'pay.start': signedIn(async ({ db, me, settings }, { order_id, pay_type }) => {
    if (pay_type === 'wallet') {
      const paid = await payFromBalance(db, me.id, order_id)
      return paid === true ? ok({ paid }) : refuse(paid)
    }
    await expireOrders(db, me.id)
    const order = await findOrder(db, me.id, order_id)
    if (!order)
      return refuse('订单不存在')
    // Goes before the state: an order that is paid and no longer 'unpaid' would otherwise be told
    // as cancelled.
    if (order.paidAt)
      return ok({ paid: true })
    if (order.state !== 'unpaid')
      return refuse(order.state === 'expired' ? '订单已过期' : '订单已取消')
    const provider = paymentProvider(settings)
    if (!provider)
      return refuse('该支付方式暂未开通')
    return ok({ paid: false, parameters: await provider.open({ id: order.id, kind: 'shop', price: order.total / 100, payType: pay_type }) })
  }),

  'pay.isPaid': signedIn(async ({ db, me, settings }, { order_id, pay_type, receipt }) => {
    const order = await findOrder(db, me.id, order_id)
    if (!order)
      return refuse('订单不存在')
    // Without a provider ?. gives undefined and nothing is booked. The price is in yuan, so a
    // total of 1250 is asked for as 12.5.
    if (pay_type && pay_type !== 'wallet' && await paymentProvider(settings)?.hasPaid({ id: order.id, kind: 'shop', price: order.total / 100, payType: pay_type }, receipt))
      await takePayment(db, order.id, pay_type)
    return ok((await findOrder(db, me.id, order_id))?.paidAt != null)
  }),
}
