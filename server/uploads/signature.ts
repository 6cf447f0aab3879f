import { createHash, createHmac, timingSafeEqual } from 'node:crypto'

const keyed = (key: string, text: string) => createHmac('sha1', key).update(text).digest('hex')

/** Whether a form upload was signed with this key, for now: the store's published scheme, for a request without query and headers. */
export function isSigned(authorization: string, { secretId, secretKey }: { secretId: string, secretKey: string }, now = Date.now() / 1000): boolean {
  const part = new URLSearchParams(authorization)
  const span = part.get('q-sign-time') ?? ''
  const [from = Number.NaN, to = Number.NaN] = span.split(';').map(Number)
  const request = createHash('sha1').update('post\n/\n\n\n').digest('hex')
  const expected = keyed(keyed(secretKey, part.get('q-key-time') ?? ''), `sha1\n${span}\n${request}\n`)
  const given = part.get('q-signature') ?? ''
  return part.get('q-sign-algorithm') === 'sha1'
    && part.get('q-ak') === secretId
    && from <= now && now <= to
    && given.length === expected.length && timingSafeEqual(Buffer.from(given), Buffer.from(expected))
}
