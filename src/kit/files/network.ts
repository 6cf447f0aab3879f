import { hearLine, noteLine } from './line'

export interface HttpCall {
  method: 'GET' | 'POST' | 'HEAD'
  url: string
  headers: Record<string, string>
  /** A record goes as JSON, a form as multipart. */
  body?: unknown
  /** Whether the answer is a file rather than JSON. */
  file: boolean
  /** How long the line may be silent, in ms: what still moves may take its time. */
  timeout: number
  signal?: AbortSignal
  /** Whether it ends as soon as its line turns out to have died and to be back: whoever sent it sends it again. */
  isRepeatable?: boolean
  /** Whole per cent. */
  onProgress?: (progress: number) => void
}

/** `body` is parsed JSON, or the text as it came when it is none, or a Blob when a file was asked for. */
export interface HttpAnswer { status: number, body: unknown }

/** Sends one call; undefined when no answer came. */
export type Transport = (call: HttpCall) => Promise<HttpAnswer | undefined>

/** A call that waits for its answer. */
interface Waiting {
  heardAt: number
  giveUp?: () => void
}

const waiting = new Set<Waiting>()

/** Calls are silent for so long before the line is asked whether it lives, and it is asked that often. */
const PAUSE = 3000
/** Nothing heard for so long: whatever was on its way then hangs on a dead line. */
const DEAD = 10_000

/** So soon a phone itself has taken in what is sent, whether its line lives or not. */
const TAKEN = 1000

/** Phones and the way to the server hold back up to so many bytes, and tell nothing while a slow line passes them on, so many each ms. */
const HELD_BACK = 4_000_000
const SLOW = 50

let watching: ReturnType<typeof setInterval> | undefined
/** When something was asked for the first time since the last answer. */
let askedAt: number | undefined
/** The last call, or question for the line, has ended without an answer. */
let isLost = false

/** A server that was asked at some time has answered. What was sent before and has been silent since can be given up. */
function hear(time: number) {
  const wasDead = askedAt !== undefined && Date.now() - askedAt > DEAD
  askedAt = undefined
  isLost = false
  // Whoever sends it again knows by then that the line is back.
  if (wasDead)
    setTimeout(() => [...waiting].filter(({ heardAt }) => heardAt < time).forEach(({ giveUp }) => giveUp?.()))
}

/** Asks for next to nothing, and for no page: any network has one of those. */
async function ping() {
  const answer = await carry({ method: 'HEAD', url: '/manifest.webmanifest', headers: {}, file: false, timeout: 2 * PAUSE })
  isLost = !answer
  noteLine(!isLost)
}

/** Phones notice neither that a line has died nor that it is back. */
function watchLine() {
  watching ??= setInterval(() => {
    if (!waiting.size && !isLost) {
      clearInterval(watching)
      watching = undefined
    }
    else if (!document.hidden && (isLost || [...waiting].some(({ heardAt }) => Date.now() - heardAt >= PAUSE))) {
      void ping()
    }
  }, PAUSE)
}

/** For those who have lost a line of their own: `lineReturns` tells when the server can be reached again. */
export function doubtLine() {
  isLost = true
  noteLine(false)
  watchLine()
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  }
  catch {
    return text
  }
}

/**
 * A proxy speaks for the server while that is away, and a network that wants a login first has its page for everything.
 * The server itself says 503 without a word, when it has its hands full, and never answers a call with a page.
 */
function isAway(http: XMLHttpRequest) {
  const type = http.getResponseHeader('content-type')
  return http.status === 502 || http.status === 504 || (http.status === 503 && type !== null) || (http.status === 200 && !!type?.startsWith('text/html'))
}

/** XMLHttpRequest is the only way to follow the progress of an upload. */
const overNetwork: Transport = (call: HttpCall) => new Promise((resolve) => {
  const http = new XMLHttpRequest()
  const start = Date.now()
  const own: Waiting = { heardAt: start, giveUp: call.isRepeatable ? () => http.abort() : undefined }
  let silence: ReturnType<typeof setTimeout> | undefined
  const alive = (sent = 0) => {
    own.heardAt = Date.now()
    clearTimeout(silence)
    silence = setTimeout(() => http.abort(), call.timeout + Math.min(sent, HELD_BACK) / SLOW)
  }
  const move = (sent?: number) => {
    hearLine()
    alive(sent)
  }
  const progress = ({ lengthComputable, loaded, total }: ProgressEvent) => {
    if (lengthComputable && total > 0)
      call.onProgress?.(Math.round(loaded / total * 100))
  }
  const lose = () => {
    isLost ||= !call.signal?.aborted
    resolve(undefined)
  }
  const end = () => {
    clearTimeout(silence)
    waiting.delete(own)
  }
  try {
    http.open(call.method, call.url)
    http.responseType = call.file ? 'blob' : 'text'
    for (const [name, value] of Object.entries(call.headers))
      http.setRequestHeader(name, value)
    if (call.onProgress)
      (call.file ? http : http.upload).addEventListener('progress', progress)
    http.onload = () => {
      if (isAway(http))
        return lose()
      hear(start)
      resolve({ status: http.status, body: call.file ? http.response : parsed(http.responseText) })
    }
    http.onerror = http.onabort = lose
    http.onloadend = end
    http.onprogress = () => move()
    if (call.body !== undefined)
      http.upload.addEventListener('progress', ({ loaded }) => Date.now() - start > TAKEN ? move(loaded) : alive(loaded))
    call.signal?.throwIfAborted()
    call.signal?.addEventListener('abort', () => http.abort())
    alive()
    if (call.body === undefined || call.body instanceof FormData) {
      http.send(call.body)
    }
    else {
      http.setRequestHeader('content-type', 'application/json')
      http.send(JSON.stringify(call.body))
    }
    waiting.add(own)
    askedAt ??= start
    watchLine()
  }
  catch {
    // An address or header that the browser won't send, or nobody wants it any more.
    end()
    resolve(undefined)
  }
})

let transport = overNetwork

/** Puts another road in place of the network, for tests; without one, the network is back. */
export function setTransport(other: Transport = overNetwork) {
  transport = other
}

/** Never throws. */
export async function carry(call: HttpCall) {
  const answer = await transport(call).catch(() => undefined)
  if (answer)
    hearLine()
  return answer
}
