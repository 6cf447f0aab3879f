import { z } from 'zod'
import { call, id, text } from '../call'

export interface WechatPayment {
  time_stamp: string
  nonce_str: string
  package: string
  sign_type: string
  pay_sign: string
}

const payType = z.enum(['wechat', 'alipay', 'iospay', 'wallet'])

export const payCalls = {
  'Pay/WxPay miniPayOrder': call({ order_id: id }).answers<WechatPayment>(),
  /** The balance pays at once; for the others it answers what the phone's payment app needs. */
  'pay.start': call({ order_id: id, pay_type: payType }).answers<{ paid: boolean, parameters?: Record<string, string> }>(),
  /** Whether the money has come. `receipt` is what the phone's payment app brought back. */
  'pay.isPaid': call({ order_id: id, pay_type: payType.optional(), receipt: text.optional() }).answers<boolean>(),
}
