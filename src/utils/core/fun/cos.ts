import { files, isLocal, loading, pickImages, upload } from '@/kit'
import { api } from './api'
import { isLost } from './request'
import { tools } from './tools'

interface UploadResult {
  title: '上传成功' | '上传失败'
  isOk: boolean
  /** The file's address, or what the store answered. */
  content: string
  showCancel: false
}

const shownProgress = [1, 30, 70, 100]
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

/** A file's address, or a way to tell the user why there is none; with the store's answer when it was asked at all. What is `refused` fails again. */
type Attempt = { url: string, refused?: undefined } | { url?: undefined, tell: () => unknown, answer?: unknown, refused: boolean }

/** Uploads one file with a key of its own, and tells nobody how it went. */
async function attempt(path: string, onProgress?: (progress: number) => void, signal?: AbortSignal): Promise<Attempt> {
  const reply = await api.post('cos', 'getKey', { suffix: suffixOf(path) })
  if (reply.code !== 1) {
    // Who has to bind a number is on the way there.
    return { refused: !isLost(reply), tell: () => reply.code !== 488 && tools.msgbox(reply.msg || '接口异常') }
  }
  const { key: { credentials }, config: { prefix }, fileName, now } = reply.data
  if (!credentials?.tmpSecretId || !credentials.tmpSecretKey)
    return { refused: true, tell: () => tools.msgbox('请稍后再试', '临时密钥获取失败') }
  const { authorize } = await import('./signature')
  const answer = await upload({
    url: prefix,
    path,
    fields: {
      'key': fileName,
      'success_action_status': '200',
      'Signature': authorize({ SecretId: credentials.tmpSecretId, SecretKey: credentials.tmpSecretKey, Method: 'POST', Pathname: '/' }, now),
      'x-cos-security-token': credentials.sessionToken,
      'Content-Type': '',
    },
    onProgress,
    signal,
  })
  return answer?.status === 200
    ? { url: addressOf(prefix, fileName) }
    : { refused: !!answer && answer.status < 500, tell: () => tools.msgbox('上传失败'), answer: answer ?? {} }
}

const succeeded = (content: string): UploadResult => ({ title: '上传成功', isOk: true, content, showCancel: false })

/** For pages that show by themselves how an upload goes. Without a key neither callback runs, for the user has been told why. */
async function upLoadApi(
  path: string,
  onOk: (result: UploadResult) => void,
  onFail: (result: UploadResult) => void,
  onProgress?: (progress: number) => void,
): Promise<void> {
  const sent = await attempt(path, onProgress)
  if (sent.url !== undefined)
    onOk(succeeded(sent.url))
  else if (sent.answer)
    onFail({ title: '上传失败', isOk: false, content: JSON.stringify(sent.answer), showCancel: false })
  else
    sent.tell()
}

function showProgress(progress: number) {
  if (shownProgress.includes(progress))
    setTimeout(loading(`上传中:${progress}%`, { mask: false }), 1000)
}

/** Uploads files together and answers their addresses in the files' order; nothing when one failed, of which the user is told once. */
async function upLoadAll(paths: string[]): Promise<string[] | undefined> {
  const urls: string[] = []
  for (const sent of await Promise.all(paths.map(path => attempt(path, showProgress)))) {
    if (sent.url === undefined)
      return void sent.tell()
    urls.push(sent.url)
  }
  return urls
}

/** Uploads those that still lie on the phone, and tells nobody how it went: nothing when one didn't go through. Files that are gone are left out. */
async function upLoadQuietly(pictures: string[]): Promise<string[] | undefined> {
  const sent = await Promise.all(pictures.map(async (path) => {
    if (!isLocal(path))
      return path
    return await files.isGone(path) ? '' : (await attempt(path)).url
  }))
  const urls: string[] = []
  for (const url of sent) {
    if (url === undefined)
      return undefined
    if (url)
      urls.push(url)
  }
  return urls
}

/** Uploads one file; nothing when that failed, which the user has been told. */
async function upLoadFile(path: string): Promise<UploadResult | undefined> {
  const [url] = await upLoadAll([path]) ?? []
  return url === undefined ? undefined : succeeded(url)
}

/** Lets the user pick pictures and uploads them; an empty list when none was picked. */
async function chooseImageUp(count = 1): Promise<string[] | undefined> {
  const picked = await pickImages({ count })
  return picked.ok ? upLoadAll(picked.value.map(file => file.path)) : []
}

export const cos = { attempt, upLoadFile, upLoadApi, upLoadAll, upLoadQuietly, chooseImageUp }
