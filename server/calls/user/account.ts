/*
 * Closes accounts and confirms real names. Closing runs over three calls: sendSms sends a code to
 * the bound number, checkSms trades it for a key, and closeUser spends the key. The user's number
 * is read from the database in both code steps and not taken from the client.
 */
import type { userAccountCalls } from '@contract/calls/user/account'
import type { Handlers } from '../handler'
import { mayTry } from '../../data/access/attempts'
import { useSmsCode } from '../../data/access/smsCodes'
import { allowClosing, closeAccount } from '../../data/people/closing'
import { openMatter } from '../../data/people/openMatters'
import { reward } from '../../data/people/tasks'
import { changeUser, mobileOf } from '../../data/people/users'
import { isOwnPicture } from '../../services/bucket'
import { confirmName } from '../../services/realName'
import { guessing, tooOften } from '../guessing'
import { ok, refuse, signedIn } from '../handler'
import { codeLimits, giveCode, limited } from './codes'

const unbound = refuse('请先绑定手机号')

export const userAccountHandlers: Handlers<typeof userAccountCalls> = {
  'user/Account sendSms': signedIn(limited(async (context) => {
    // An open matter, such as a withdrawal, is reported before a code is sent out.
    const open = await openMatter(context.db, context.me.id)
    if (open)
      return refuse(open)
    const mobile = await mobileOf(context.db, context.me.id)
    return mobile ? giveCode(context, mobile, 'close') : unbound
  })),

  'user/Account checkSms': signedIn(async (context, { code, note, images }) => {
    const { db, me, settings } = context
    const mobile = await mobileOf(db, me.id)
    if (!mobile)
      return unbound
    if (!images.every(image => isOwnPicture(settings, image)))
      return refuse('请重新上传图片')
    // The guessing wrapper returns a handler, which is called on the spot because its limits need
    // the number just read. Pictures are checked earlier, so a bad one does not cost a try.
    return guessing(() => codeLimits(context, { mobile }), async () =>
      await useSmsCode(db, mobile, 'close', code) ? ok(await allowClosing(db, me.id, { note, images })) : refuse('验证码错误或已过期'))(context, {})
  }),

  'user/Account closeUser': signedIn(async ({ db, me }, { code_key }) => {
    // closeAccount returns the reason when something stands in the way, so an empty result means
    // success.
    const obstacle = await closeAccount(db, me.id, code_key)
    return obstacle ? refuse(obstacle) : ok(null, '注销成功')
  }),

  'user/Real real': signedIn(async ({ db, me, settings }, { name, idCard }) => {
    if (!settings.realNameUrl)
      return refuse('实名认证暂未开放')
    // Counted before the service is asked, so a failed confirmation uses up a try too.
    if (!await mayTry(db, `real name of ${me.id}`, 5, 86_400))
      return tooOften
    const passed = await confirmName(settings, name, idCard)
    // undefined means that the service gave no verdict, while false means that name and number do
    // not match.
    if (!passed)
      return refuse(passed === undefined ? '认证服务暂时无法使用，请稍后再试' : '姓名与身份证不符')
    // Name and reward are stored together or not at all.
    await db.transaction(async (tx) => {
      await changeUser(tx, me.id, { realName: name })
      await reward(tx, me.id, 'realName')
    })
    return ok(null, '认证成功')
  }),
}
