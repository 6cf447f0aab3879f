import type { UploadKey } from '@contract/calls/cos'
import type { Settings } from '../settings'
import { createHash, createHmac } from 'node:crypto'
import { ask, refused } from './health'

const HOST = 'sts.tencentcloudapi.com'
const TYPE = 'application/json; charset=utf-8'

const keyed = (key: string | Buffer, text: string) => createHmac('sha256', key).update(text).digest()
const hash = (text: string) => createHash('sha256').update(text).digest('hex')

/** The cloud's published signature of a request to its service for temporary keys. */
function signRequest(body: string, secretId: string, secretKey: string, seconds: number): string {
  const day = new Date(seconds * 1000).toISOString().slice(0, 10)
  const scope = `${day}/sts/tc3_request`
  const request = `POST\n/\n\ncontent-type:${TYPE}\nhost:${HOST}\n\ncontent-type;host\n${hash(body)}`
  const key = keyed(keyed(keyed(`TC3${secretKey}`, day), 'sts'), 'tc3_request')
  const signature = keyed(key, `TC3-HMAC-SHA256\n${seconds}\n${scope}\n${hash(request)}`).toString('hex')
  return `TC3-HMAC-SHA256 Credential=${secretId}/${scope}, SignedHeaders=content-type;host, Signature=${signature}`
}

/** Where uploaded files are found: in the bucket, or in our own store without one. */
export function storePrefix({ bucket, bucketRegion }: Pick<Settings, 'bucket' | 'bucketRegion'>): string {
  return bucket ? `https://${bucket}.cos.${bucketRegion}.myqcloud.com/` : '/store/'
}

const HERE = 'http://here'

/** What a browser asks for where a page shows this address: "/store/../x" is "/x". */
function wayOf(address: string): string {
  const { href } = new URL(address, HERE)
  return href.startsWith(`${HERE}/`) ? href.slice(HERE.length) : href
}

/** Whether a picture lies with us: uploaded, drawn or bundled. Those of other servers would tell them who looks at it, and may be gone tomorrow. */
export function isOwnPicture(settings: Settings, address: string): boolean {
  const isBelow = (place: string) => address.startsWith(place) && wayOf(address).startsWith(place)
  return /^[^\s\p{Cc}"'<>]+$/u.test(address) && [storePrefix(settings), '/pictures/', '/static/images/'].some(isBelow)
}

/** Temporary credentials of the real object store that may write one object and nothing else. */
export async function bucketKey(settings: Settings, fileName: string): Promise<Omit<UploadKey, 'now'> | undefined> {
  const { bucket, bucketRegion, bucketSecretId, bucketSecretKey } = settings
  const appId = bucket.slice(bucket.lastIndexOf('-') + 1)
  const policy = {
    version: '2.0',
    statement: [{ effect: 'allow', action: ['name/cos:PostObject'], resource: [`qcs::cos:${bucketRegion}:uid/${appId}:${bucket}/${fileName}`] }],
  }
  const body = JSON.stringify({ Name: 'upload', Policy: encodeURIComponent(JSON.stringify(policy)), DurationSeconds: 1800 })
  const seconds = Math.floor(Date.now() / 1000)
  const credentials = await ask('Uploads (COS_BUCKET)', `https://${HOST}`, {
    method: 'POST',
    headers: {
      'authorization': signRequest(body, bucketSecretId, bucketSecretKey, seconds),
      'content-type': TYPE,
      'x-tc-action': 'GetFederationToken',
      'x-tc-version': '2018-08-13',
      'x-tc-region': bucketRegion,
      'x-tc-timestamp': String(seconds),
    },
    body,
  }, async (reply) => {
    const { Response: { Credentials, Error: fault } } = await reply.json() as { Response: { Credentials?: { Token: string, TmpSecretId: string, TmpSecretKey: string }, Error?: { Code: string } } }
    return Credentials ?? refused(reply, fault?.Code)
  })
  return credentials && {
    key: { credentials: { tmpSecretId: credentials.TmpSecretId, tmpSecretKey: credentials.TmpSecretKey, sessionToken: credentials.Token } },
    config: { prefix: storePrefix(settings) },
    fileName,
  }
}
