import type { Reply } from '@contract/call'
import { pages, push, request, toast } from '@/kit'
import { BIND_PAGE } from './settings'
import { tools } from './tools'
import { uploads } from './uploads'

const noAnswer = '接口异常'
/** What a call comes back with when no answer came. */
export const lostReply = { code: 0 as const, msg: noAnswer }

interface Sending {
  url: string
  body: Record<string, unknown>
  token: string
  /** Shows the server's message when the code isn't 1. */
  showError?: boolean
  /** In ms. */
  timeout?: number
}

/** A server process that ends takes along what it had accepted: after so long, what only reads is asked for again. */
const patience = 10_000
const onlyReads = (url: string) => /\/(?:get|search)[A-Z]\w*$/.test(url) && !/\/(?:ai|dowimg)\b/i.test(url)

async function ask(options: Parameters<typeof request>[0]) {
  if (!onlyReads(options.url))
    return request(options)
  const start = Date.now()
  const answer = await request({ ...options, timeout: patience })
  return answer ?? (Date.now() - start < patience ? undefined : request(options))
}

/** Posts a record, after the picked files that it names. Answers the server's reply, or one of its own when there was none. */
export async function send({ url, body, token, showError, timeout }: Sending): Promise<Reply<unknown>> {
  // Without any it leaves at once: the page may be closing.
  const sent = uploads.within(body).length ? await uploads.sent(body) : { value: body }
  const answer = sent.value ? await ask({ url, body: sent.value, headers: { token }, timeout }) : { body: sent.failure }
  const reply = isReply(answer?.body) ? answer.body : lostReply
  if (reply.code === 488)
    askForNumber()
  else if (reply.code !== 1 && showError)
    void tools.msgbox(reply.msg || noAnswer)
  return reply
}

/** The connection was lost, so that trying again may help; a refusal by the server is none. */
export function isLost(reply: { code: number, msg?: string }): boolean {
  return reply.code === 0 && reply.msg === noAnswer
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
