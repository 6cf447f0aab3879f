/*
 * Sells copies of plans. An order is opened only for a plan that the buyer may read and that is
 * for sale, and it is then handed to the payment provider. The page asks isPaid afterwards, which
 * settles the order once the provider confirms the payment.
 */
import type { planOrderCalls } from '@contract/calls/plan/orders'
import type { Handlers } from '../handler'
import { userExists } from '../../data/people/users'
import { listBoughtPlans, openOrder, readOrder, settleOrder } from '../../data/plans/orders'
import { readPlan } from '../../data/plans/plans'
import { paymentProvider } from '../../services/payment'
import { ok, refuse, signedIn } from '../handler'
import { copyCodeOf, soldPlan } from './copying'

const paidBack = refuse('该计划已停止出售，付款已退回您的钱包')

export const planOrderHandlers: Handlers<typeof planOrderCalls> = {
  'plan/Order checkUserPay': signedIn(() => ok(true)),

  'plan/Order addAppOrder': signedIn(async ({ db, me, settings }, { plan_id }) => {
    const stored = await readPlan(db, me.id, plan_id)
    if (!stored?.mayRead)
      return refuse('该计划未公开，或你与作者之间已拉黑')
    const code = copyCodeOf(stored, me.id)
    // Code 5 alone means for sale. With 1 the buyer may copy already and owes nothing, so he gets
    // null instead of an order.
    if (code !== 5)
      return code === 1 ? ok(null) : refuse('该计划不出售')
    const sold = soldPlan(stored)
    // What is sold can be another plan than the one asked for, the original of a copy, so it is
    // that plan's author who must still exist.
    if (!await userExists(db, sold.userId))
      return refuse('该计划不出售')
    const provider = paymentProvider(settings)
    if (!provider)
      return refuse('本站暂未开通支付，无法购买')
    const order = await openOrder(db, me.id, sold)
    if (order && order.price > 0)
      return ok({ order_id: order.id, price: order.price, ...await provider.open({ ...order, kind: 'copy' }) })
    // An order without a price never reaches the provider and is settled at once.
    if (order)
      await settleOrder(db, order.id)
    return ok(null)
  }),

  'plan/Order isPaid': signedIn(async ({ db, me, settings }, { order_id, receipt }) => {
    const order = await readOrder(db, me.id, order_id)
    if (!order)
      return refuse('订单不存在')
    if (order.paidAt)
      return ok(true)
    if (order.paidBackAt)
      return paidBack
    if (!await paymentProvider(settings)?.hasPaid({ ...order, kind: 'copy' }, receipt))
      return ok(false)
    await settleOrder(db, order.id)
    // Settling may end in a sale or in a refund, so the order is read again to see which it was.
    return (await readOrder(db, me.id, order_id))?.paidAt ? ok(true) : paidBack
  }),

  'plan/Order getOrderList': signedIn(async ({ db, me }, { page }) => ok(await listBoughtPlans(db, me.id, page))),
}
