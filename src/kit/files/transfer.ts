import type { Outcome } from '../outcome'
import type { HttpAnswer } from './network'
import { outcome } from '../outcome'
import { extensionOf } from './extension'
import { send, usualTimeout } from './http'
import { files } from './local'

export interface UploadOptions {
  url: string
  /** The local file's path. */
  path: string
  /** Further fields of the form; they go before the file. */
  fields?: Record<string, string>
  headers?: Record<string, string>
  timeout?: number
  /** Whole per cent. */
  onProgress?: (progress: number) => void
  /** Ends it before its time. */
  signal?: AbortSignal
}

/** Phones and the way to the server hold back much of what is on its way, and tell nothing while they pass it on. */
const uploadTimeout = 2 * usualTimeout

/** Posts a form whose part "file" is the local file. Undefined when no answer came or the file is gone. */
export async function upload({ url, path, fields = {}, headers = {}, timeout = uploadTimeout, onProgress, signal }: UploadOptions): Promise<HttpAnswer | undefined> {
  const file = await files.read(path)
  if (!file)
    return undefined
  const body = new FormData()
  for (const [name, value] of Object.entries(fields))
    body.append(name, value)
  body.append('file', new File([file], path.slice(path.lastIndexOf('/') + 1), { type: file.type }))
  return send({ method: 'POST', url, headers, body, timeout, onProgress, signal, isRepeatable: true, file: false })
}

export interface DownloadOptions {
  url: string
  headers?: Record<string, string>
  timeout?: number
  onProgress?: (progress: number) => void
}

/** Keeps the file on the phone. A server that answered without the file is a refusal, silence a failure. */
export async function download({ url, headers = {}, timeout = usualTimeout, onProgress }: DownloadOptions): Promise<Outcome<string>> {
  const answer = await send({ method: 'GET', url, headers, timeout, onProgress, file: true })
  if (!answer)
    return outcome.failed('no answer')
  if (answer.status !== 200 || !(answer.body instanceof Blob))
    return outcome.refused(`HTTP ${answer.status}`)
  const [address = ''] = url.split(/[?#]/)
  return outcome.done(await files.keep(answer.body, extensionOf(answer.body.type, address)))
}
