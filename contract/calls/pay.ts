import { call, id } from '../call'

export interface WechatPayment {
  time_stamp: string
  nonce_str: string
  package: string
  sign_type: string
  pay_sign: string
}

export const payCalls = {
  'Pay/WxPay miniPayOrder': call({ order_id: id }).answers<WechatPayment>(),
}
