import type { Reply } from '@contract/call'
import { pickImages } from '@/kit'
import { noKey, putFile } from './objectStore'
import { lostReply } from './request'
import { tools } from './tools'
import { uploads } from './uploads'

interface UploadResult {
  title: '上传成功' | '上传失败'
  isOk: boolean
  /** The file's address, or what the store answered. */
  content: string
  showCancel: false
}

const succeeded = (content: string): UploadResult => ({ title: '上传成功', isOk: true, content, showCancel: false })

/** For pages that show by themselves how an upload goes. */
async function upLoadApi(
  path: string,
  onOk: (result: UploadResult) => void,
  onFail: (result: UploadResult) => void,
  onProgress?: (progress: number) => void,
): Promise<void> {
  const reply = await putFile(path, onProgress)
  if (reply.code === 1)
    onOk(succeeded(reply.data))
  else
    onFail({ title: '上传失败', isOk: false, content: reply.msg ?? '', showCancel: false })
}

function tell(reply: Reply<string>) {
  // Who has to sign in or to bind a number is on the way there.
  if (reply.code !== 401 && reply.code !== 488)
    void (reply === noKey ? tools.msgbox('请稍后再试', noKey.msg) : tools.msgbox(reply.msg || lostReply.msg))
}

/** Uploads files together and answers their addresses in the files' order; nothing when one failed, of which the user is told once. */
async function upLoadAll(paths: string[]): Promise<string[] | undefined> {
  const sent = await uploads.sent(paths)
  return sent.failure ? void tell(sent.failure) : sent.value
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

export const cos = { upLoadFile, upLoadApi, upLoadAll, chooseImageUp }
