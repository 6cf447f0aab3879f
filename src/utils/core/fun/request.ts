import type { Reply } from '@contract/call'
import { isKeyed, isSingle, patience, takesAway } from '@contract/waiting'
import { isSilentSince, lineReturns, pages, push, request, storage, toast } from '@/kit'
import { newKey } from './newKey'
import { BIND_PAGE, PELLAN_URL, PLATFORM, VERSION } from './settings'
import { tools } from './tools'

declare module '@/kit/storage/keys' {
  interface Stored {
    /** Of what was sent last under a key. */
    lastTurn: number
  }
}

const noAnswer = '网络异常，请稍后再试'
/** What a call comes back with when no answer came. */
export const lostReply = { code: 0, msg: noAnswer, lost: true } as const

export interface Sending {
  /** As the call table has it. */
  name: string
  url: string
  body: Record<string, unknown>
  token: string
  /** Shows the server's message when the code isn't 1. */
  showError?: boolean
}

/** A call of the table, with the app's identification: the record that is sent carries it from then on. */
export function toSending(controller: string, action: string, fields: Record<string, unknown>, token: string): Sending {
  const body = Object.assign(fields, { token, appApi: true, appPlatform: PLATFORM, appVersion: VERSION })
  return { name: `${controller} ${action}`, url: `${PELLAN_URL}/api/${controller}/${action}`, body, token }
}

/**
 * Lines die without a word, and a server process that ends takes along what it had accepted: what stays one thing however
 * often it is sent is sent again after so many ms. A slow line isn't dead: the second try gets twice the time, and
 * the last one all that is left. It begins anew when the line was dead and is back.
 */
const firstTry = 8000
const longest = 92_000

/** Keys of what was given up on a silent line. That may be a slow one: when its writer sends it again, it gets more time. */
const givenUp = new Set<unknown>()

/** Whoever waits for it is free as soon as the line is silent, where `isKept` says that his page can send it again as the same thing. */
async function ask({ name, url, body, token }: Sending, isKept = false) {
  const send = (timeout?: number, isRepeatable = false) => request({ url, body, headers: { token }, timeout, isRepeatable })
  if (isSingle(name))
    return send(patience[name as keyof typeof patience])
  const start = Date.now() - (givenUp.has(body.key) ? firstTry : 0)
  const passed = () => Date.now() - start
  while (passed() < longest) {
    const begun = passed()
    const returns = lineReturns.value
    const answer = await send(begun < 3 * firstTry ? Math.max(firstTry, 2 * begun) : longest - begun, true)
    if (answer)
      givenUp.delete(body.key)
    // Without a network there is no answer at once; what hung on a dead line ends when that is back.
    if (answer || (passed() - begun < 1000 && lineReturns.value === returns))
      return answer
    if (isKept && isSilentSince(start + begun))
      return void givenUp.add(body.key)
  }
}

/** What is on its way or got no answer, with its key: the same sent again is still that one thing. */
const unanswered = new Map<string, string>()

/** Whatever is sent later has a greater one, also when the phone's clock was set back. */
function nextTurn(): number {
  const turn = Math.max(Date.now(), Number(storage.get('lastTurn')) + 1)
  storage.set('lastTurn', turn)
  return turn
}

async function askOnce(call: Sending) {
  // A dead line still brings what was given up there, once it is back: the server takes nothing older than it has.
  if (call.body.key)
    return ask({ ...call, body: { ...call.body, turn: nextTurn() } }, true)
  if (!isKeyed(call.name))
    return ask(call)
  const thing = JSON.stringify([call.name, call.body])
  const key = unanswered.get(thing) ?? newKey()
  unanswered.set(thing, key)
  const answer = await ask({ ...call, body: { ...call.body, key } })
  if (answer)
    unanswered.delete(thing)
  return answer
}

/** All of the removed thing's kind: their names begin with the same controller. */
function forgetKeysLike(name: string) {
  const controller = name.slice(0, Math.max(name.lastIndexOf(' '), name.lastIndexOf('.')) + 1)
  const things = [...unanswered.keys()].filter(thing => thing.startsWith(`["${controller}`))
  things.forEach(thing => unanswered.delete(thing))
}

/** What a reply leads to, whoever has asked. */
export function heed(reply: Reply<unknown>, showError?: boolean): Reply<unknown> {
  if (reply.code === 488)
    void askForNumber()
  // A login that opens says enough.
  else if (reply.code !== 1 && reply.code !== 401 && showError)
    void tools.msgbox(reply.msg || noAnswer)
  return reply
}

/** Posts a record and answers the server's reply, or one of its own when there was none. */
export async function send(call: Sending): Promise<Reply<unknown>> {
  const answer = await askOnce(call)
  const reply = isReply(answer?.body) ? answer.body : lostReply
  if (reply.code === 1 && takesAway(call.name))
    forgetKeysLike(call.name)
  return heed(reply, call.showError)
}

/** The connection was lost, so that trying again may help; a refusal by the server is none. */
export function isLost(reply: { code: number, lost?: true }): boolean {
  return !!reply.lost
}

function isReply(body: unknown): body is Reply<unknown> {
  return typeof body === 'object' && body !== null && 'code' in body
}

let opening = false

/** Several refused calls of one page open the binding page once. */
async function askForNumber() {
  if (opening || pages().some(page => page.route === BIND_PAGE))
    return
  opening = true
  toast('该操作需绑定手机')
  await push(BIND_PAGE)
  opening = false
}
