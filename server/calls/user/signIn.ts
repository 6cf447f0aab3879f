/*
 * Lets people in by code, by password or through another provider, and binds numbers to accounts.
 * Each way in passes its limits first, then proves an identity, and only then opens a session,
 * whose token is the answer. A code is asked for and used with the same purpose, 'login' or
 * 'bind', so both calls of a pair must name the same one.
 */
import type { userSignInCalls } from '@contract/calls/user/signIn'
import type { Database } from '../../data/database'
import type { Identity } from '../../data/people/users'
import type { Limit } from '../guessing'
import type { Context, Handlers } from '../handler'
import { isMobile } from '@contract/mobile'
import { fitsPassword, hashPassword } from '../../data/access/passwords'
import { useSmsCode } from '../../data/access/smsCodes'
import { closeSession, closeSessions, openSession } from '../../data/access/tokens'
import { bindMobile, findOrAddUser, findUser } from '../../data/people/users'
import { appleIdentity, wechatIdentity } from '../../services/identity'
import { LOCAL_PASSWORD } from '../../settings'
import { guessing } from '../guessing'
import { ok, refuse, signedIn } from '../handler'
import { codeLimits, fromOneAddress, giveCode, limited } from './codes'

/** Compared with when there is no account, so that both refusals take the same time. */
const nobodysPassword = hashPassword('')

/** A stranger's wrong passwords don't keep the owner out, who is at another address; together, strangers have too few tries to find one. */
function passwordLimits(context: Context, { account }: { account: string }): Limit[] {
  // Each limit is a key, a number of tries and a span in seconds: here 10 in ten minutes for an
  // account from one address, and 300 a day from all addresses together. Tries are counted by key,
  // so a reworded key starts from nothing.
  return [
    fromOneAddress(context),
    [`password of ${account} from ${context.address}`, 10, 600],
    [`password of ${account}`, 300, 86_400],
  ]
}

const sessionFor = async (db: Database, user: number) => ok({ token: await openSession(db, user), user_id: user })

/**
 * Whoever comes for the first time gets an account here. Nothing comes back for a closed one, and
 * no session is opened.
 */
async function enter(db: Database, identity: Identity, value: string) {
  const user = await findOrAddUser(db, identity, value)
  return user ? sessionFor(db, user) : refuse('该账号已注销')
}

export const userSignInHandlers: Handlers<typeof userSignInCalls> = {
  'user/Login checkMobile': limited(async ({ db }, { mobile }) => ok(Boolean(await findUser(db, 'mobile', mobile)))),

  'user/Login sendLoginCode': limited((context, { mobile }) => giveCode(context, mobile, 'login')),

  'user/Login smsLogin': guessing(codeLimits, async ({ db }, { mobile, code }) =>
    isMobile(mobile) && await useSmsCode(db, mobile, 'login', code) ? enter(db, 'mobile', mobile) : refuse('验证码错误或已过期')),

  'user/Login accountLogin': guessing(passwordLimits, async ({ db, settings }, { account, password }) => {
    const user = await findUser(db, 'mobile', account)
    // An account that never set a password is compared with the filler, too. A fit therefore means
    // nothing without the check for a stored hash below.
    const fits = await fitsPassword(password, user?.passwordHash ?? await nobodysPassword)
    // The password that everybody knows opens accounts on this machine alone.
    const isKnown = password === LOCAL_PASSWORD && settings.readyPassword !== LOCAL_PASSWORD
    // An unknown number, a missing password and a wrong one get the same words, so the answer
    // doesn't tell which it was.
    return user?.passwordHash && fits && !isKnown ? sessionFor(db, user.id) : refuse('账号或密码错误')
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
    // Leaving without a session succeeds as well, so a repeated logout is no error.
    if (me)
      await closeSession(db, me.token)
    return ok(null)
  },

  'user/Login changeMobileCode': signedIn(limited(async (context, { mobile }) => {
    // Asked before a code is sent, so that none is spent on a number that can't be bound. One's
    // own number may be confirmed again.
    const holder = await findUser(context.db, 'mobile', mobile)
    return holder && holder.id !== context.me.id ? refuse('该手机号已绑定其他账号') : giveCode(context, mobile, 'bind')
  })),

  'user/Login bindMobile': signedIn(guessing(codeLimits, async ({ db, me }, { mobile, code }) => {
    if (!await useSmsCode(db, mobile, 'bind', code))
      return refuse('验证码错误或已过期')
    // The number can have gone to another account since the code was sent, so the result of the
    // write decides.
    if (!await bindMobile(db, me.id, mobile))
      return refuse('该手机号已绑定其他账号')
    // Comes after the binding, so a failed one signs nobody out. The own token is passed along as
    // the session to keep.
    await closeSessions(db, me.id, me.token)
    return ok(null, '绑定成功')
  })),

  // The platform's own number needs a mini-program account; until there is one, numbers are bound by code.
  'user/Wx bindPhone': signedIn(() => refuse('请使用验证码绑定手机')),
}
