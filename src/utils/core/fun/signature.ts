import { hmac } from '@noble/hashes/hmac.js'
import { sha1 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

interface SignedRequest {
  SecretId: string
  SecretKey: string
  Method: string
  Pathname: string
}

const hash = (text: string) => bytesToHex(sha1(utf8ToBytes(text)))
const keyed = (key: string, text: string) => bytesToHex(hmac(sha1, utf8ToBytes(key), utf8ToBytes(text)))

/**
 * The object store's authorization text for one request without query and headers.
 * It starts a little in the past, for a store whose clock is behind.
 */
export function authorize({ SecretId, SecretKey, Method, Pathname }: SignedRequest, now = Math.floor(Date.now() / 1000)): string {
  const span = `${now - 300};${now + 3600}`
  const request = `${Method.toLowerCase()}\n${Pathname}\n\n\n`
  const signature = keyed(keyed(SecretKey, span), `sha1\n${span}\n${hash(request)}\n`)
  return [
    'q-sign-algorithm=sha1',
    `q-ak=${SecretId}`,
    `q-sign-time=${span}`,
    `q-key-time=${span}`,
    'q-header-list=',
    'q-url-param-list=',
    `q-signature=${signature}`,
  ].join('&')
}
