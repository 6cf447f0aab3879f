import type { FieldsOf, Reply, ReplyOf } from '@contract/call'
import type { ActionOf, CallOf, Calls, Controller, RequestName } from '@contract/calls'
import type { Sending } from './request'
import { onlyReads } from '@contract/waiting'
import { watch } from 'vue'
import { alert, hideLoading, launchOptions, loading, relaunch, storage, topPage } from '@/kit'
import { globalData } from '@/store/globalData'
import { firstAnswer, planOnItsWay } from './firstAnswers'
import { declineLogin, goLogin, isOpenLoginPage, loginSysGo, sendAsUser, signedInAgain } from './login'
import { heed, toSending } from './request'
import { endSession, isTakenOver, leaveAccount } from './session'
import { API_URL, LOGIN_PAGE, PELLAN_URL, PLATFORM, VERSION } from './settings'
import { uploads } from './uploads'

/** What its page holds until it has arrived may bring a key: its writer is free as soon as the line is silent, and sends it again. */
type Held<Fields> = Fields & { key?: string }

/** A call without fields of its own may leave them out. */
type Sent<Fields> = Record<never, never> extends Fields
  ? [fields?: Held<Fields>, showError?: boolean]
  : [fields: Held<Fields>, showError?: boolean]

type Slashed<Name> = Name extends `${infer Group}.${infer Action}` ? `${Group}/${Action}` : never
type Dotted<Path> = Path extends `${infer Group}/${infer Action}` ? `${Group}.${Action}` & RequestName : never

type Fields = Record<string, unknown>

let isTold = false
/** What somebody has written or does here is done in no other's name. Loaded anew, the page is that of whoever is signed in. */
export async function tellTakenOver() {
  if (isTold || !isTakenOver())
    return
  isTold = true
  await alert({ content: '已在其他窗口登录另一个账号，这里还没有发送的内容已为原账号保留', confirmText: '重新加载' })
  isTold = false
  location.reload()
}

// What is written on a page that opens now would stand among the other's drafts.
watch(topPage, (page, last) => {
  if (last && page && page.id > last.id && page.route !== LOGIN_PAGE)
    void tellTakenOver()
})

/** Posts a record after the picked files that it names, or answers why one of them didn't go up. */
async function sendAll(call: Sending, isWanted: boolean): Promise<Reply<unknown>> {
  // Whoever signs in here does that for himself; a number is bound to whoever is signed in.
  if (isTakenOver() && !onlyReads(call.name) && !/^user\/Login (?!.*Mobile)/.test(call.name)) {
    void tellTakenOver()
    return { code: 401 }
  }
  // Without any it leaves at once: the page may be closing.
  if (!uploads.within(call.body).length)
    return sendAsUser(call, isWanted)
  // When they are up, somebody else may have signed in.
  const user = storage.get('keptFor')
  const { value, failure } = await uploads.sent(call.body)
  return failure ? heed(failure, call.showError) : sendAsUser({ ...call, body: value }, isWanted, user)
}

/** Sends a call whoever is asking. */
function postNamed(controller: string, action: string, fields: Fields = {}, showError = false, isWanted = false): Promise<Reply<unknown>> {
  const token = storage.get('token')
  const name = `${controller} ${action}`
  const known = firstAnswer(name, fields, token !== '')
  if (known)
    return Promise.resolve(known)
  const early = planOnItsWay(name, fields, token)
  const call = { ...toSending(controller, action, fields, token), showError }
  const ask = () => sendAll(call, isWanted)
  return early ? early.reply.then(reply => reply?.code === 1 && !reply.isOver ? reply : ask()) : ask()
}

/** For what a page shows of its user by itself: without a session he reads on as a stranger. */
async function ownPostNamed(controller: string, action: string, fields?: Fields, showError?: boolean): Promise<Reply<unknown>> {
  return storage.get('token') ? postNamed(controller, action, fields, showError) : { code: 401 }
}

/** For what needs a signed-in user: everybody else is led to the login page and back. */
async function loginPostNamed(controller: string, action: string, fields?: Fields, showError?: boolean): Promise<Reply<unknown>> {
  return storage.get('token') || await signedInAgain() ? postNamed(controller, action, fields, showError, true) : { code: 401 }
}

/** Leaves the account. The server forgets the token as well, and pages that close still keep what was written there. */
export async function signOut() {
  if (storage.get('token'))
    void post('user/Login', 'logout')
  endSession()
  await relaunch(LOGIN_PAGE)
  leaveAccount()
}

// What the call table promises of a reply is kept by the server, whose handlers are checked against it.

function post<C extends Controller, A extends ActionOf<C>>(controller: C, action: A, ...[fields, showError]: Sent<FieldsOf<CallOf<C, A>>>) {
  return postNamed(controller, action, fields, showError) as Promise<ReplyOf<CallOf<C, A>>>
}

function ownPost<C extends Controller, A extends ActionOf<C>>(controller: C, action: A, ...[fields, showError]: Sent<FieldsOf<CallOf<C, A>>>) {
  return ownPostNamed(controller, action, fields, showError) as Promise<ReplyOf<CallOf<C, A>>>
}

function loginPost<C extends Controller, A extends ActionOf<C>>(controller: C, action: A, ...[fields, showError]: Sent<FieldsOf<CallOf<C, A>>>) {
  return loginPostNamed(controller, action, fields, showError) as Promise<ReplyOf<CallOf<C, A>>>
}

async function shopPost<Path extends Slashed<RequestName>>(path: Path, ...[fields, showError]: Sent<FieldsOf<Calls[Dotted<Path>]>>) {
  const token = storage.get('token')
  const reply = await sendAll({ name: path.replace('/', '.'), url: API_URL + path, body: Object.assign(fields ?? {}, { token }), token, showError }, false)
  hideLoading()
  return reply as ReplyOf<Calls[Dotted<Path>]>
}

/** A request by name, as the mall's pages and the app's start send them; the text stands over the page meanwhile. */
export async function named<Name extends RequestName>(name: Name, fields?: FieldsOf<Calls[Name]>, text?: string) {
  const token = storage.get('token')
  const done = text ? loading(text) : undefined
  const reply = await sendAll({ name, url: API_URL + name, body: { ...fields, token }, token }, true)
  done?.()
  return reply as ReplyOf<Calls[Name]>
}

async function isLogin(): Promise<boolean> {
  return storage.get('token') !== ''
}

/** Runs what only a signed-in user's page needs; a reader without an account is left in peace. */
export function whenSignedIn<Result>(run: () => Result): Result | undefined {
  return storage.get('token') ? run() : undefined
}

const now = () => Math.floor(Date.now() / 1000)

function isNeedLogin(): boolean {
  const { status, time } = globalData.needLogin
  return status && now() - time < 10
}

/** Marks a login as under way; a page shared as a single page has none. */
async function goLoginApi(): Promise<boolean> {
  if (launchOptions.scene === 1154)
    return true
  if (isNeedLogin())
    throw new Error('有正在进行的登录请求')
  globalData.needLogin = { status: true, time: now() }
  loading('登陆中')
  return false
}

export const api = {
  apiUrl: PELLAN_URL,
  shopUrl: API_URL,
  appVersion: VERSION,
  appPlatform: PLATFORM,
  post,
  ownPost,
  loginPost,
  shopPost,
  postNamed,
  loginPostNamed,
  isLogin,
  goLogin,
  loginSysGo,
  declineLogin,
  isOpenLoginPage,
  isNeedLogin,
  goLoginApi,
}
