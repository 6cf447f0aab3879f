import { createHash, createHmac, timingSafeEqual } from 'node:crypto'

interface Key { secretId: string, secretKey: string }

const keyed = (key: string, text: string) => createHmac('sha1', key).update(text).digest('hex')

/** The store's published scheme: the key holds for a span of time, in seconds, and signs the request's method, path, query and headers. */
function signatureOf(request: string, secretKey: string, keySpan: string, span = keySpan): string {
  return keyed(keyed(secretKey, keySpan), `sha1\n${span}\n${createHash('sha1').update(request).digest('hex')}\n`)
}

/** Whether a form upload was signed with this key, for now: a request without query and headers. */
export function isSigned(authorization: string, { secretId, secretKey }: Key, now = Date.now() / 1000): boolean {
  const part = new URLSearchParams(authorization)
  const span = part.get('q-sign-time') ?? ''
  const [from = Number.NaN, to = Number.NaN] = span.split(';').map(Number)
  const expected = signatureOf('post\n/\n\n\n', secretKey, part.get('q-key-time') ?? '', span)
  const given = part.get('q-signature') ?? ''
  return part.get('q-sign-algorithm') === 'sha1'
    && part.get('q-ak') === secretId
    && from <= now && now <= to
    && given.length === expected.length && timingSafeEqual(Buffer.from(given), Buffer.from(expected))
}

/** The right to write or remove one file, for some minutes. */
export function signFor(method: 'put' | 'delete', { host, pathname }: URL, { secretId, secretKey }: Key, now = Math.floor(Date.now() / 1000)): string {
  const span = `${now - 60};${now + 600}`
  const signature = signatureOf(`${method}\n${decodeURIComponent(pathname)}\n\nhost=${host}\n`, secretKey, span)
  return `q-sign-algorithm=sha1&q-ak=${secretId}&q-sign-time=${span}&q-key-time=${span}&q-header-list=host&q-url-param-list=&q-signature=${signature}`
}
