/*
 * Declares the calls for the user's own profile, unread counts, upload keys, sign-in and payment.
 * The ways to sign in all end in the same answer, a `token`, so a caller can treat them alike
 * afterwards. By text message it takes two steps: sendLoginCode for a number, then smsLogin with
 * that number and the code.
 */
import { z } from 'zod'
import { call, id, text } from '../call'

export interface OwnUser {
  id: number
  nickname: string
  avatar: string
}

/** May use up one upload: the key fits the one object that the server named. */
export interface UploadKey {
  /**
   * `credentials` may be absent, so check for it before reading the three values inside.
   */
  key: { credentials?: { tmpSecretId: string, tmpSecretKey: string, sessionToken: string } }
  config: { prefix: string }
  fileName: string
}

/**
 * WeChat's requestPayment takes these in camel case, such as timeStamp and paySign, so they need
 * renaming first.
 */
export interface WechatPayment {
  time_stamp: string
  nonce_str: string
  package: string
  sign_type: string
  pay_sign: string
}

/** What the core services ask for on behalf of every page. */
export const serviceCalls = {
  'user/Info getUserIndexInfoSelf': call({}).answers<OwnUser>(),
  'notify/Log getNotMsg': call({}).answers<number>(),
  'chat/Log/getNewLogTap getNewLogTap': call({}).answers<{ notSeeMsg: number }>(),
  'cos getKey': call({ suffix: text }).answers<UploadKey>(),
  'user/Login checkMobile': call({ mobile: text }).answers<boolean>(),
  'user/Login sendLoginCode': call({ mobile: text }).answers<null>(),
  'user/Login smsLogin': call({ mobile: text, code: text }).answers<{ token: string }>(),
  'user/Login accountLogin': call({ account: text, password: text }).answers<{ token: string }>(),
  'user/Login wxAppOauth': call({ code: text }).answers<{ token: string }>(),
  'user/Login appLogin': call({ openId: z.unknown().optional() }).answers<{ token: string }>(),
  'Pay/WxPay miniPayOrder': call({ order_id: id }).answers<WechatPayment>(),
}
