import type { userCalls } from '@contract/calls/user'
import type { Context, Handlers } from '../handler'
import { mayTry } from '../../data/attempts'
import { fitsPassword, hashPassword } from '../../data/passwords'
import { dropSmsCode, newSmsCode, useSmsCode } from '../../data/smsCodes'
import { closeSession, openSession } from '../../data/tokens'
import { bindMobile, findOrAddUser, findUser } from '../../data/users'
import { appleIdentity, wechatIdentity } from '../../services/identity'
import { sendSms } from '../../services/sms'
import { ok, refuse, signedIn } from '../handler'

type SignInCalls = { [Name in keyof typeof userCalls as Name extends `user/Login ${string}` | `user/Wx ${string}` ? Name : never]: typeof userCalls[Name] }

const isMobile = (mobile: string) => /^1[3-9]\d{9}$/.test(mobile)
const tooOften = refuse('尝试次数过多，请稍后再试')

/** Compared with when there is no account, so that both refusals take the same time. */
const nobodysPassword = hashPassword('')

/** How often one address may try to get in; many people can share one. */
const mayKnock = ({ db, address }: Context) => mayTry(db, `sign-in from ${address}`, 300, 600)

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
  if (await sendSms(settings, mobile, code))
    return ok(null, '验证码已发送')
  await dropSmsCode(db, mobile, purpose)
  return refuse('验证码发送失败，请稍后再试')
}

export const signInHandlers: Handlers<SignInCalls> = {
  'user/Login checkMobile': async (context, { mobile }) => {
    if (!await mayKnock(context))
      return tooOften
    return ok(Boolean(await findUser(context.db, 'mobile', mobile)))
  },

  'user/Login sendLoginCode': async (context, { mobile }) => await mayKnock(context) ? sendCode(context, mobile, 'login') : tooOften,

  'user/Login smsLogin': async (context, { mobile, code }) => {
    if (!await mayKnock(context))
      return tooOften
    if (!isMobile(mobile) || !await useSmsCode(context.db, mobile, 'login', code))
      return refuse('验证码错误或已过期')
    return ok({ token: await openSession(context.db, await findOrAddUser(context.db, 'mobile', mobile)) })
  },

  'user/Login accountLogin': async (context, { account, password }) => {
    const { db } = context
    if (!await mayKnock(context) || !await mayTry(db, `password of ${account}`, 10, 600))
      return tooOften
    const user = await findUser(db, 'mobile', account)
    const fits = await fitsPassword(password, user?.passwordHash ?? await nobodysPassword)
    return user?.passwordHash && fits ? ok({ token: await openSession(db, user.id) }) : refuse('账号或密码错误')
  },

  'user/Login wxAppOauth': async ({ db, settings }, { code }) => {
    const identity = await wechatIdentity(settings, code)
    return identity ? ok({ token: await openSession(db, await findOrAddUser(db, 'wechatId', identity)) }) : refuse('微信登录失败')
  },

  'user/Login appLogin': async ({ db, settings }, record) => {
    const identity = await appleIdentity(settings, record)
    return identity ? ok({ token: await openSession(db, await findOrAddUser(db, 'appleId', identity)) }) : refuse('Apple 登录失败')
  },

  'user/Login logout': async ({ db, me }) => {
    if (me)
      await closeSession(db, me.token)
    return ok(null)
  },

  'user/Login changeMobileCode': signedIn(async (context, { mobile }) => {
    const holder = await findUser(context.db, 'mobile', mobile)
    return holder && holder.id !== context.me.id ? refuse('该手机号已绑定其他账号') : sendCode(context, mobile, 'bind')
  }),

  'user/Login bindMobile': signedIn(async ({ db, me }, { mobile, code }) => {
    if (!await useSmsCode(db, mobile, 'bind', code))
      return refuse('验证码错误或已过期')
    return await bindMobile(db, me.id, mobile) ? ok(null, '绑定成功') : refuse('该手机号已绑定其他账号')
  }),

  // The platform's own number needs a mini-program account; until there is one, numbers are bound by code.
  'user/Wx bindPhone': signedIn(() => refuse('请使用验证码绑定手机')),
}
