import { loading, pickImages, upload } from '@/kit'
import { api } from './api'
import { tools } from './tools'

export interface UploadResult {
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

/**
 * Uploads one file with a key of its own. Ends when the upload does; without a key
 * neither callback runs, for the user has been told why.
 */
async function upLoadApi(
  path: string,
  onOk: (result: UploadResult) => void,
  onFail: (result: UploadResult) => void,
  onProgress?: (progress: number) => void,
): Promise<void> {
  const reply = await api.post('cos', 'getKey', { suffix: suffixOf(path) }, true)
  if (reply.code !== 1)
    return
  const { key: { credentials }, config: { prefix }, fileName } = reply.data
  if (!credentials?.tmpSecretId || !credentials.tmpSecretKey) {
    void tools.msgbox('请稍后再试', '临时密钥获取失败')
    return
  }
  const { authorize } = await import('./signature')
  const answer = await upload({
    url: prefix,
    path,
    fields: {
      'key': fileName,
      'success_action_status': '200',
      'Signature': authorize({ SecretId: credentials.tmpSecretId, SecretKey: credentials.tmpSecretKey, Method: 'POST', Pathname: '/' }),
      'x-cos-security-token': credentials.sessionToken,
      'Content-Type': '',
    },
    onProgress,
  })
  if (answer?.status === 200)
    onOk({ title: '上传成功', isOk: true, content: addressOf(prefix, fileName), showCancel: false })
  else
    onFail({ title: '上传失败', isOk: false, content: JSON.stringify(answer ?? {}), showCancel: false })
}

function showProgress(progress: number) {
  if (shownProgress.includes(progress))
    setTimeout(loading(`上传中:${progress}%`, { mask: false }), 1000)
}

/** Uploads one file; nothing when that failed, which the user has been told. */
async function upLoadFile(path: string): Promise<UploadResult | undefined> {
  let uploaded: UploadResult | undefined
  await upLoadApi(path, (result) => { uploaded = result }, () => void tools.msgbox('上传失败'), showProgress)
  return uploaded
}

/** Uploads files together and answers their addresses in the files' order; nothing when one failed. */
async function upLoadAll(paths: string[]): Promise<string[] | undefined> {
  const results = await Promise.all(paths.map(upLoadFile))
  const urls = results.flatMap(result => result?.content ?? [])
  return urls.length === paths.length ? urls : undefined
}

/** Lets the user pick pictures and uploads them; an empty list when none was picked. */
async function chooseImageUp(count = 1): Promise<string[] | undefined> {
  const picked = await pickImages({ count })
  return picked.ok ? upLoadAll(picked.value.map(file => file.path)) : []
}

export const cos = { upLoadFile, upLoadApi, upLoadAll, chooseImageUp }
