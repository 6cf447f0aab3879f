import { noteLine } from './line'

export interface HttpCall {
  method: 'GET' | 'POST'
  url: string
  headers: Record<string, string>
  /** A record goes as JSON, a form as multipart. */
  body?: unknown
  /** Whether the answer is a file rather than JSON. */
  file: boolean
  /** How long the line may be silent, in ms: what still moves may take its time. */
  timeout: number
  signal?: AbortSignal
  /** Whole per cent. */
  onProgress?: (progress: number) => void
}

/** `body` is parsed JSON, or the text as it came when it is none, or a Blob when a file was asked for. */
export interface HttpAnswer { status: number, body: unknown }

/** Sends one call; undefined when no answer came. */
export type Transport = (call: HttpCall) => Promise<HttpAnswer | undefined>

export const usualTimeout = 60_000

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  }
  catch {
    return text
  }
}

// XMLHttpRequest is the only way to follow the progress of an upload.
const overNetwork: Transport = call => new Promise((resolve) => {
  const http = new XMLHttpRequest()
  let silence: ReturnType<typeof setTimeout> | undefined
  const alive = () => {
    clearTimeout(silence)
    silence = setTimeout(() => http.abort(), call.timeout)
  }
  const progress = ({ lengthComputable, loaded, total }: ProgressEvent) => {
    if (lengthComputable && total > 0)
      call.onProgress?.(Math.round(loaded / total * 100))
  }
  try {
    http.open(call.method, call.url)
    http.responseType = call.file ? 'blob' : 'text'
    for (const [name, value] of Object.entries(call.headers))
      http.setRequestHeader(name, value)
    if (call.onProgress)
      (call.file ? http : http.upload).addEventListener('progress', progress)
    http.onload = () => resolve({ status: http.status, body: call.file ? http.response : parsed(http.responseText) })
    http.onerror = http.onabort = () => resolve(undefined)
    http.onloadend = () => clearTimeout(silence)
    http.onprogress = alive
    if (call.body !== undefined)
      http.upload.addEventListener('progress', alive)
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
  }
  catch {
    // An address or header that the browser won't send, or nobody wants it any more.
    clearTimeout(silence)
    resolve(undefined)
  }
})

let transport = overNetwork

/** Puts another road in place of the network, for tests; without one, the network is back. */
export function setTransport(other: Transport = overNetwork) {
  transport = other
}

/** A server that has its hands full says so before it takes anything, and sends no record. */
const isBusy = (answer?: HttpAnswer) => answer?.status === 503 && typeof answer.body !== 'object'

export async function send(call: HttpCall): Promise<HttpAnswer | undefined> {
  const answer = await transport(call).catch(() => undefined)
  if (!call.signal?.aborted)
    noteLine(answer !== undefined && !isBusy(answer))
  return answer
}

export interface RequestOptions {
  url: string
  body?: unknown
  headers?: Record<string, string>
  timeout?: number
}

/** In ms; more or less, for those who were sent away together shouldn't come back together. */
const pause = () => new Promise(resolve => setTimeout(resolve, 1000 + Math.random() * 2000))

/** Posts a record as JSON, again and again while the server is busy. Never throws: undefined when no answer came in time. */
export async function request({ url, body = {}, headers = {}, timeout = usualTimeout }: RequestOptions): Promise<HttpAnswer | undefined> {
  const end = Date.now() + timeout
  for (;;) {
    const answer = await send({ method: 'POST', url, body, headers, timeout, file: false })
    if (!isBusy(answer))
      return answer
    if (Date.now() > end)
      return undefined
    await pause()
  }
}
