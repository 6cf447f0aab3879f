import type { userCalls } from '@contract/calls/user'
import type { Database } from '../../data/database'
import type { Identity } from '../../data/people/users'
import type { Context, Handlers } from '../handler'
import { mayTry } from '../../data/access/attempts'
import { fitsPassword, hashPassword } from '../../data/access/passwords'
import { dropSmsCode, newSmsCode, useSmsCode } from '../../data/access/smsCodes'
import { closeSession, openSession } from '../../data/access/tokens'
import { bindMobile, findOrAddUser, findUser } from '../../data/people/users'
import { appleIdentity, wechatIdentity } from '../../services/identity'
import { sendSms } from '../../services/sms'
import { ok, refuse, signedIn } from '../handler'

type SignInCalls = { [Name in keyof typeof userCalls as Name extends `user/Login ${string}` | `user/Wx ${string}` ? Name : never]: typeof userCalls[Name] }

const isMobile = (mobile: string) => /^1[3-9]\d{9}$/.test(mobile)
const tooOften = refuse('尝试次数过多，请稍后再试')

/** Compared with when there is no account, so that both refusals take the same time. */
const nobodysPassword = hashPassword('')

/** For calls that try to get in, or to find out whose number is known: one address has so many tries, as many people can share one. */
function limited<Asking extends Context, Fields, Result>(handler: (context: Asking, fields: Fields) => Promise<Result>) {
  return async (context: Asking, fields: Fields) =>
    await mayTry(context.db, `sign-in from ${context.address}`, 300, 600) ? handler(context, fields) : tooOften
}

async function enter(db: Database, identity: Identity, value: string) {
  const user = await findOrAddUser(db, identity, value)
  return user ? ok({ token: await openSession(db, user) }) : refuse('该账号已注销')
}

async function sendCode({ db, settings }: Context, mobile: string, purpose: 'login' | 'bind') {
  if (!isMobile(mobile))
    return refuse('请输入正确的手机号')
  if (!settings.local && !settings.smsUrl)
    return refuse('短信服务未开通')
  const code = await newSmsCode(db, mobile, purpose)
  if (!code)
    return refuse('验证码已发送，请稍后再试')
  if (settings.local)
    return ok(null, `验证码：${code}`)
  // Each code can be guessed at five times: only so many codes a day keep an account safe.
  const isWithinDay = await mayTry(db, `codes for ${mobile}`, 10, 86_400)
  if (isWithinDay && await sendSms(settings, mobile, code))
    return ok(null, '验证码已发送')
  await dropSmsCode(db, mobile, purpose)
  return isWithinDay ? refuse('验证码发送失败，请稍后再试') : tooOften
}

export const signInHandlers: Handlers<SignInCalls> = {
  'user/Login checkMobile': limited(async ({ db }, { mobile }) => ok(Boolean(await findUser(db, 'mobile', mobile)))),

  'user/Login sendLoginCode': limited((context, { mobile }) => sendCode(context, mobile, 'login')),

  'user/Login smsLogin': limited(async ({ db }, { mobile, code }) =>
    isMobile(mobile) && await useSmsCode(db, mobile, 'login', code) ? enter(db, 'mobile', mobile) : refuse('验证码错误或已过期')),

  'user/Login accountLogin': limited(async ({ db }, { account, password }) => {
    if (!await mayTry(db, `password of ${account}`, 10, 600))
      return tooOften
    const user = await findUser(db, 'mobile', account)
    const fits = await fitsPassword(password, user?.passwordHash ?? await nobodysPassword)
    return user?.passwordHash && fits ? ok({ token: await openSession(db, user.id) }) : refuse('账号或密码错误')
  }),

  'user/Login wxAppOauth': limited(async ({ db, settings }, { code }) => {
    const identity = await wechatIdentity(settings, code)
    return identity ? enter(db, 'wechatId', identity) : refuse('微信登录失败')
  }),

  'user/Login appLogin': limited(async ({ db, settings }, record) => {
    const identity = await appleIdentity(settings, record)
    return identity ? enter(db, 'appleId', identity) : refuse('Apple 登录失败')
  }),

  'user/Login logout': async ({ db, me }) => {
    if (me)
      await closeSession(db, me.token)
    return ok(null)
  },

  'user/Login changeMobileCode': signedIn(limited(async (context, { mobile }) => {
    const holder = await findUser(context.db, 'mobile', mobile)
    return holder && holder.id !== context.me.id ? refuse('该手机号已绑定其他账号') : sendCode(context, mobile, 'bind')
  })),

  'user/Login bindMobile': signedIn(async ({ db, me }, { mobile, code }) => {
    if (!await useSmsCode(db, mobile, 'bind', code))
      return refuse('验证码错误或已过期')
    return await bindMobile(db, me.id, mobile) ? ok(null, '绑定成功') : refuse('该手机号已绑定其他账号')
  }),

  // The platform's own number needs a mini-program account; until there is one, numbers are bound by code.
  'user/Wx bindPhone': signedIn(() => refuse('请使用验证码绑定手机')),
}
