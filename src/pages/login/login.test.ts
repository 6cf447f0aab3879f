// @vitest-environment happy-dom
import { blankOwnUser } from '@contract/records/user'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { createApp, effectScope } from 'vue'
import { back, pages, push, storage, topPage } from '@/kit'
import { pageKey } from '@/kit/pages/page'
import { api, enterAccount, wayBack } from '@/utils/core/fun'
import { startWith } from '@/utils/core/fun/testing'
import { useCode } from './useCode'
import { useSignIn } from './useSignIn'

/**
 * Drives the sign-in and code composables of the login page without rendering its component. The
 * server is replaced by a table of answers keyed by endpoint, and the requests that were sent are
 * read back by the last part of their url. Time is faked throughout, so countdowns, dialogs and
 * redirects move only when a test advances the clock. What the tests compare is the stack of open
 * pages, the stored token and the text of the dialogs.
 */
const mobile = '13800138000'
const session = { code: 1, msg: '', data: { token: 'mine', user_id: 1 } }
const dialog = () => document.querySelector('#dialogs')?.textContent ?? ''
const open = () => pages().map(page => page.fullPath)
const tap = (text: string) => [...document.querySelectorAll<HTMLElement>('#dialogs button')].find(button => button.textContent?.trim() === text)?.click()

/**
 * Outside a component there is nothing to inject from, so an app provides the top page and runs
 * the composables in its context; the login page must therefore be on top already. The typed
 * values are valid, so a test spoils only what it is about.
 */
function onLoginPage() {
  const scope = effectScope()
  const app = createApp({}).provide(pageKey, topPage.value!)
  const page = app.runWithContext(() => scope.run(() => ({ ...useSignIn(), ...useCode() })))!
  Object.assign(page.typed, { mobile, code: '1234' })
  return { ...page, scope }
}

async function start(answers: Record<string, unknown>) {
  const sent = await startWith('/pages/login/login', answers)
  return { ...onLoginPage(), calls: () => sent.map(({ url }) => url.split('/').at(-1)) }
}

// The returned function runs after each test: two more faked seconds let pending timers end before
// the real ones come back.
beforeEach(() => {
  vi.useFakeTimers()
  return async () => {
    await vi.advanceTimersByTimeAsync(2000)
    vi.useRealTimers()
  }
})

describe('the code', () => {
  it('goes to a known number once a minute', async () => {
    // Code 0 for the sending shows no message of its own, so the text expected below can only come
    // from the refusal within the minute.
    const { sendCode, seconds, calls } = await start({ 'user/Login/checkMobile': { code: 1, data: true }, 'user/Login/sendLoginCode': { code: 0, msg: '' } })
    // The second call meets a look-up that is still running and sends nothing; the third finds the
    // countdown above 0 and gets only the toast.
    await Promise.all([sendCode(mobile), sendCode(mobile)])
    await sendCode(mobile)
    expect(calls()).toEqual(['checkMobile', 'sendLoginCode'])
    expect(seconds.value).toBe(60)
    expect(dialog()).toContain('验证码已发送')
    await vi.advanceTimersByTimeAsync(59_000)
    expect(seconds.value).toBe(1)
    // Five seconds run where one was left: the countdown stops at 0 and doesn't go below.
    await vi.advanceTimersByTimeAsync(5000)
    expect(seconds.value).toBe(0)
  })

  it('goes to a new number after the user said so', async () => {
    const { sendCode, calls } = await start({ 'user/Login/checkMobile': { code: 1, data: false }, 'user/Login/sendLoginCode': { code: 1, msg: '' } })
    // The counts add up over both rounds: cancelling leaves one look-up, registering adds another
    // look-up and the sending, 1 + 2 = 3.
    for (const [answer, sent] of [['取消', 1], ['立即注册', 3]] as const) {
      const asked = sendCode(mobile)
      await vi.advanceTimersByTimeAsync(50)
      expect(dialog()).toContain('当前帐号未注册')
      tap(answer)
      await asked
      expect(calls()).toHaveLength(sent)
    }
  })

  it('isn\'t offered as a registration when the number could not be looked up', async () => {
    // Without an answer for checkMobile the reply isn't code 1, so the question about registering
    // is never reached.
    const { sendCode, seconds, calls } = await start({})
    await sendCode(mobile)
    await vi.advanceTimersByTimeAsync(50)
    expect(dialog()).toContain('网络异常，请稍后再试')
    expect(dialog()).not.toContain('当前帐号未注册')
    tap('我知道了')
    expect([calls(), seconds.value]).toEqual([['checkMobile'], 0])
  })
})

describe('signing in', () => {
  it('asks for the agreement, then goes on by itself, once, and back to the page that asked', async () => {
    const { signIn, agree, asking, agreed, calls } = await start({ 'user/Login/smsLogin': session })
    wayBack.keep('/pages/travels/info?id=7')
    // A user cached from before must be gone after signing in; getUserIndexInfoSelf has no answer
    // here that could fill the cache again.
    storage.set('userInfo', { ...blankOwnUser(), id: 1, cacheTime: 0 })
    await signIn('phone')
    expect([asking.value, calls()]).toEqual([true, []])
    // Agreeing repeats the last way, phone, by itself; the attempt beside it finds that one
    // running, so smsLogin is sent once.
    await Promise.all([agree(), signIn('phone')])
    expect([asking.value, agreed.value, calls()]).toEqual([false, true, ['smsLogin', 'getUserIndexInfoSelf']])
    expect([storage.get('token'), storage.get('userInfo')]).toEqual(['mine', ''])
    expect([open(), wayBack.take()]).toEqual([['/pages/travels/info?id=7'], ''])
  })

  // Each row holds the account that signs in, what becomes of the asking page, and the account
  // stored as keptFor. In the last row both accounts are 2, so comparing them would leave the page
  // open; only isTakenOver() makes it open anew.
  it.each([
    ['its writer', 1, 'still open', 1],
    ['nobody else', 2, 'opened anew', 1],
    ['nobody who has signed in in another window, too', 2, 'opened anew', 2],
  ])('leads back to what was being written: %s meets it', async (_, id, state, keptFor) => {
    const asked = '/pages/travels/info?id=7'
    const answers = { 'friend/Friend/getMyFriendList': { code: 401 }, 'user/Login/smsLogin': { code: 1, data: { token: 'new', user_id: id } } }
    await startWith(asked, answers)
    enterAccount('ended', 1)
    // A page opened anew has the same path, so only its id tells whether the old one survived.
    const form = pages()[0]!.id
    void api.loginPost('friend/Friend', 'getMyFriendList', {})
    await vi.advanceTimersByTimeAsync(600)
    expect(open()).toEqual([asked, '/pages/login/login'])

    // Written after the login page has opened, since signing in reads it only once the reply is
    // there.
    storage.set('keptFor', keptFor)
    const { agreed, signIn } = onLoginPage()
    agreed.value = true
    await signIn('phone')
    expect(open()).toEqual([asked])
    expect(pages()[0]!.id === form ? 'still open' : 'opened anew').toBe(state)
  })

  it('leads another account to the page below a picker, which answers nobody alone', async () => {
    const below = '/pages/travels/info?id=7'
    await startWith(below, { 'friend/Friend/getMyFriendList': { code: 401 }, 'user/Login/smsLogin': { code: 1, data: { token: 'new', user_id: 2 } } })
    storage.set('token', 'ended')
    storage.set('keptFor', 1)
    // The picker is on top when the 401 arrives, yet the way back must be the page below it.
    await push('/pages/component/continuous?selectMode=single')
    void api.loginPost('friend/Friend', 'getMyFriendList', {})
    await vi.advanceTimersByTimeAsync(600)
    const { agreed, signIn } = onLoginPage()
    agreed.value = true
    await signIn('phone')
    expect(open()).toEqual([below])
  })

  it('waits for a user who reads the terms meanwhile', async () => {
    const { signIn, agreed } = await start({ 'user/Login/smsLogin': session })
    wayBack.keep('/pages/travels/info?id=7')
    agreed.value = true
    // Not awaited: once the login page is covered, the attempt pauses until it is visible again,
    // which happens only at back() below.
    void signIn('phone')
    await push('/pages/public/bindPhone')
    await vi.advanceTimersByTimeAsync(1000)
    expect(open().at(-1)).toBe('/pages/public/bindPhone')
    void back()
    await vi.advanceTimersByTimeAsync(1000)
    expect([open(), storage.get('token')]).toEqual([['/pages/travels/info?id=7'], 'mine'])
  })

  it('is dropped when the user goes on without an account, where he was', async () => {
    const { signIn, agreed } = await start({ 'user/Login/smsLogin': session })
    wayBack.keep('/pages/travels/info?id=7')
    agreed.value = true
    void signIn('phone')
    // Declining closes the login page for good, so it never becomes visible again and the attempt
    // stops short of storing its token.
    await api.declineLogin()
    await vi.advanceTimersByTimeAsync(1000)
    expect([open(), storage.get('token'), wayBack.take()]).toEqual([['/pages/travels/info?id=7'], '', ''])
    // A page that can't do without him leads home.
    api.loginSysGo()
    await vi.advanceTimersByTimeAsync(1000)
    expect(open()).toEqual(['/pages/index/index'])
  })

  it('without a page to return to leads home', async () => {
    const { signIn, agreed } = await start({ 'user/Login/smsLogin': session })
    agreed.value = true
    await signIn('phone')
    expect(open()).toEqual(['/pages/index/index'])
  })

  // The agreement isn't given in these cases: faults are looked for before it, so the message
  // appears and no request is sent.
  it.each([
    ['phone', { mobile: '138' }, '请输入正确的手机号'],
    ['phone', { code: '' }, '请输入正确的验证码'],
    ['account', { account: 'someone' }, '请输入正确的账号'],
    ['account', { account: mobile, password: 'a1' }, '请输入正确的密码'],
  ] as const)('by %s with %j is refused', async (way, wrong, message) => {
    const { typed, signIn, calls } = await start({})
    Object.assign(typed, wrong)
    await signIn(way)
    await vi.advanceTimersByTimeAsync(50)
    expect(dialog()).toContain(message)
    expect(calls()).toEqual([])
  })
})
