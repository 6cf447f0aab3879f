/*
 * Pays by WeChat, with payment data at hand or for an order whose data is first asked from the
 * server. Both ways end in `payWith` and tell only whether it succeeded.
 */
import type { WechatPayment } from '@contract/calls/pay'
import { pay as payWith } from '@/kit'
import { api } from './api'

async function wxpay(order: WechatPayment): Promise<boolean> {
  const parameters = {
    timeStamp: order.time_stamp,
    nonceStr: order.nonce_str,
    package: order.package,
    signType: order.sign_type,
    paySign: order.pay_sign,
  }
  const result = await payWith('wechat', { parameters })
  return result.ok
}

async function payOrder(orderId: number | string): Promise<boolean> {
  const reply = await api.loginPost('Pay/WxPay', 'miniPayOrder', { order_id: orderId }, true)
  // Any code but 1 gives false without opening a payment.
  return reply.code === 1 && wxpay(reply.data)
}

export const pay = { wxpay, payOrder }
