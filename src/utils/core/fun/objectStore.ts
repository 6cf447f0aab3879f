import type { Reply, ReplyOf } from '@contract/call'
import type { Calls } from '@contract/calls'
import { storage, upload } from '@/kit'
import { sendAsUser } from './login'
import { lostReply, toSending } from './request'

const asJpeg = '?imageMogr2/format/jpg/thumbnail/750x/interlace/0'

function suffixOf(path: string): string {
  const suffix = path.match(/\.[^.]*$/)?.[0] ?? path
  return suffix === '.' ? '.jpg' : suffix
}

/** The public address of an object; browsers don't show HEIC pictures, so the store turns them into JPEG. */
export function addressOf(prefix: string, key: string): string {
  const encoded = encodeURIComponent(key)
    .replace(/[!'()*]/g, sign => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`)
    .replaceAll('%2F', '/')
  return prefix + encoded + (/\.heic$/i.test(key) ? asJpeg : '')
}

export const noKey = { code: 0 as const, msg: '临时密钥获取失败' }
const refusal = { code: 0 as const, msg: '上传失败' }
/** Of the disk, or of what one may take of it: no other try helps before somebody has made some. */
const noRoom = { code: 0 as const, msg: '上传空间已满，请先删除一些照片或视频' }

/** Uploads one file with a key of its own and answers its address, or why there is none: a lost connection, or what fails again. */
export async function putFile(path: string, onProgress?: (progress: number) => void, signal?: AbortSignal): Promise<Reply<string>> {
  // What the call table promises, as in `api`.
  const reply = await sendAsUser(toSending('cos', 'getKey', { suffix: suffixOf(path) }, storage.get('token')), true) as ReplyOf<Calls['cos getKey']>
  if (reply.code !== 1)
    return reply
  const { key: { credentials }, config: { prefix }, fileName, now } = reply.data
  if (!credentials?.tmpSecretId || !credentials.tmpSecretKey)
    return noKey
  // The line may go meanwhile.
  const signature = await import('./signature').catch(() => undefined)
  if (!signature)
    return lostReply
  const answer = await upload({
    url: prefix,
    path,
    fields: {
      'key': fileName,
      'success_action_status': '200',
      'Signature': signature.authorize({ SecretId: credentials.tmpSecretId, SecretKey: credentials.tmpSecretKey, Method: 'POST', Pathname: '/' }, now),
      'x-cos-security-token': credentials.sessionToken,
      'Content-Type': '',
    },
    onProgress,
    signal,
  })
  if (answer?.status === 200)
    return { code: 1, msg: '', data: addressOf(prefix, fileName) }
  if (answer?.status === 507)
    return noRoom
  return answer && answer.status < 500 ? refusal : lostReply
}
