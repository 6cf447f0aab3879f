import type { OverMark, Reply } from '@contract/call'
import type { Sending } from './request'
import { onlyReads } from '@contract/waiting'
import { back, hideLoading, pages, push, relaunch, storage, switchTab, topPage } from '@/kit'
import { globalData } from '@/store/globalData'
import { send } from './request'
import { endSession, wayBack } from './session'
import { HOME_PAGE, LOGIN_PAGE } from './settings'
import { tools } from './tools'

export const isOpenLoginPage = () => pages().some(page => page.route === LOGIN_PAGE)

/** Pages that only answer the one below them, such as a place picker: alone they lead nowhere. */
const isAnswer = ({ fullPath }: { fullPath: string }) => /^\/pages\/(?:component\/|travels\/suggestion|order\/express\/store-address)/.test(fullPath) && !fullPath.includes('isClockIn=1')

let wayToLogin: ReturnType<typeof setTimeout> | undefined

/**
 * Opens the login, which leads back to the page that somebody is on now. Whose session has ended finds all open pages
 * as he left them; a stranger, and another account, have that one alone.
 */
export function goLogin(): boolean {
  hideLoading()
  if (isOpenLoginPage())
    return false
  const asked = pages().findLast(page => !isAnswer(page))
  if (asked)
    wayBack.keep(asked.fullPath)
  globalData.needLogin.status = false
  // One way for all calls that were refused together.
  wayToLogin ??= setTimeout(async () => {
    wayToLogin = undefined
    if (isOpenLoginPage())
      return
    await (storage.get('keptFor') ? push : relaunch)(LOGIN_PAGE)
    // Its view can't tell: somebody may go back before that has come.
    topPage.value?.hooks.unload.add(loginClosed)
  }, 500)
  return true
}

/**
 * Somebody has gone back from the login and touched nothing since, to pages that stood there or to one that is opened
 * anew: what asks for him by itself doesn't lead to the login again.
 */
let declined: 'there' | 'anew' | undefined
for (const sign of ['pointerdown', 'keydown'])
  globalThis.document?.addEventListener(sign, () => { declined = undefined }, true)

/** For a page that has nothing to show to strangers. */
export function loginSysGo() {
  if (declined)
    void tools.goHome()
  else
    goLogin()
}

/** Back from the login without an account: to the pages below it, else to the one that it was opened from. */
export async function declineLogin() {
  const asked = wayBack.take()
  const isAbove = pages().length > 1
  declined = isAbove ? 'there' : 'anew'
  if (isAbove)
    await back()
  else if (!asked || !(await relaunch(asked) || await switchTab(asked)))
    await tools.goHome()
}

/** Calls whose user is at the login. */
const waiting = new Set<() => void>()

/** Whoever waits for the user looks whether he is back. */
function loginClosed() {
  wayBack.take()
  // He has been asked: what everybody may read is open to him without an account, too.
  storage.remove('isOver')
  if (!storage.get('token'))
    declined ??= 'there'
  waiting.forEach(goOn => goOn())
  waiting.clear()
}

const isHere = (user: number | '') => user !== '' && storage.get('token') !== '' && storage.get('keptFor') === user

/** Opens the login for a call, and tells whether its user has come back to it. Strangers don't: their pages have closed. */
export async function signedInAgain(user = storage.get('keptFor')): Promise<boolean> {
  if (declined) {
    if (declined === 'anew')
      void tools.goHome()
    return false
  }
  goLogin()
  if (user)
    await new Promise<void>(resolve => waiting.add(resolve))
  return isHere(user)
}

/** The session of a call has ended: tells whether its user has another one by now. */
async function hasNewSession({ token }: Sending, user: number | ''): Promise<boolean> {
  const current = storage.get('token')
  if (current && current !== token)
    return isHere(user)
  // It comes late, and its user has been asked already.
  if (token && !current && !wayToLogin && !isOpenLoginPage())
    return false
  endSession()
  return signedInAgain(user)
}

function endQuietly({ token }: Sending) {
  if (!token || token !== storage.get('token'))
    return
  endSession()
  storage.set('isOver', true)
}

/**
 * Sends a call for the phone's user. Should his session have ended, the login opens, and the call goes out again after
 * it. `isWanted` tells that he has asked for what needs him; of what the home asks by itself he hears nothing.
 */
export async function sendAsUser(call: Sending, isWanted: boolean, user = storage.get('keptFor')): Promise<Reply<unknown>> {
  const isAtLogin = isOpenLoginPage()
  const reply: Reply<unknown> & OverMark = await send(call)
  // Whoever has the phone by now gets no answer that was meant for another.
  if (user && user !== storage.get('keptFor') && onlyReads(call.name))
    return { code: 401 }
  const isRefused = reply.code === 401
  // What signs him in there can't wait until he is.
  const isOver = call.token ? isRefused || reply.isOver : storage.get('isOver') && !isAtLogin
  if (!(isRefused && isWanted)) {
    const isHome = pages().at(-1)?.route === HOME_PAGE
    if (isOver && isHome)
      endQuietly(call)
    if (!isOver || isHome)
      return reply
  }
  const isBack = await hasNewSession(call, user)
  const token = storage.get('token')
  const again = { ...call, token, body: { ...call.body, token } }
  if (isBack)
    // A stranger's answer may have changed something already.
    return isRefused || onlyReads(call.name) ? sendAsUser(again, isWanted, user) : reply
  // Who goes on without an account may read what strangers may.
  return isRefused && call.token && !token && onlyReads(call.name) ? send(again) : reply
}
