import type { Purpose } from '../../data/access/smsCodes'
import type { Limit } from '../guessing'
import type { Context } from '../handler'
import { isMobile } from '@contract/mobile'
import { forgiveTry, mayTry } from '../../data/access/attempts'
import { dropSmsCode, newSmsCode } from '../../data/access/smsCodes'
import { canSendCodes, sendCode } from '../../services/sms'
import { tooOften } from '../guessing'
import { ok, refuse } from '../handler'

/** One address has so many tries to get in, or to find out whose number is known: many people can share one. */
export const fromOneAddress = ({ address }: Context): Limit => [`sign-in from ${address}`, 300, 600]

export function limited<Asking extends Context, Fields, Result>(handler: (context: Asking, fields: Fields) => Promise<Result>) {
  return async (context: Asking, fields: Fields) =>
    await mayTry(context.db, ...fromOneAddress(context)) ? handler(context, fields) : tooOften
}

/**
 * So many wrong codes a day for one number from one address, and for all numbers together: four digits are soon found by
 * whoever tries them on many. A café or a mobile carrier has one address for hundreds of people, who mistype now and then.
 */
export function codeLimits(context: Context, { mobile }: { mobile: string }): Limit[] {
  return [
    fromOneAddress(context),
    [`code of ${mobile} from ${context.address}`, 10, 86_400],
    [`codes from ${context.address}`, 300, 86_400],
  ]
}

/** Sends a code to a number, or tells why not. */
export async function giveCode({ db, settings, address }: Context, mobile: string, purpose: Purpose) {
  if (!isMobile(mobile))
    return refuse('请输入正确的手机号')
  if (!settings.local && !canSendCodes(settings))
    return refuse('短信服务未开通，请向管理员要验证码')
  // Each code can be guessed at five times: only so many codes a day keep an account safe. Nobody else uses up all of them, or ends the last one.
  const limits: Limit[] = settings.local ? [] : [[`codes for ${mobile} from ${address}`, 6, 86_400], [`codes for ${mobile}`, 10, 86_400]]
  for (const limit of limits) {
    if (!await mayTry(db, ...limit))
      return tooOften
  }
  const code = await newSmsCode(db, mobile, purpose)
  if (!code) {
    await Promise.all(limits.map(([key]) => forgiveTry(db, key)))
    return refuse('验证码已发送，请稍后再试')
  }
  if (settings.local)
    return ok(null, `验证码：${code}`)
  const told = await sendCode(settings, mobile, code)
  if (told)
    return ok(null, told)
  await dropSmsCode(db, mobile, purpose)
  return refuse('验证码发送失败，请稍后再试')
}
