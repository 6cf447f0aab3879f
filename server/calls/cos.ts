import type { cosCalls } from '@contract/calls/cos'
import type { Handlers } from './handler'
import { newObjectKey, newUploadKey } from '../data/access/uploadKeys'
import { roomForUpload } from '../data/uploads/diskRoom'
import { hasRoom, rememberFile } from '../data/uploads/files'
import { bucketKey, storePrefix } from '../services/bucket'
import { uploadFolder } from '../uploads/folder'
import { fileTypes } from '../uploads/types'
import { ok, refuse, signedIn } from './handler'

/** Our own store turns what few browsers show into what all do. */
const storedAs: Record<string, string | undefined> = { '.heic': '.jpg', '.heif': '.jpg' }

const now = () => Math.floor(Date.now() / 1000)

export const cosHandlers: Handlers<typeof cosCalls> = {
  'cos getKey': signedIn(async ({ db, me, settings }, { suffix }) => {
    const type = suffix.toLowerCase()
    if (!Object.hasOwn(fileTypes, type))
      return refuse('不支持的文件类型')
    // A full disk is nobody's own: what waits on phones goes out once there is room again.
    if (!settings.bucket)
      await roomForUpload(uploadFolder(settings))
    if (!await hasRoom(db, settings, me.id))
      return refuse('上传空间已满，请先删除一些照片或视频')
    if (settings.bucket) {
      const key = await bucketKey(settings, newObjectKey(type))
      if (!key)
        return refuse('上传服务暂不可用，请稍后再试')
      // The bucket doesn't tell when the file has come.
      await rememberFile(db, me.id, key.fileName)
      return ok({ ...key, now: now() })
    }
    const fileName = newObjectKey(storedAs[type] ?? type)
    const { secretId, secretKey, sessionToken } = await newUploadKey(db, me.id, fileName)
    return ok({
      key: { credentials: { tmpSecretId: secretId, tmpSecretKey: secretKey, sessionToken } },
      config: { prefix: storePrefix(settings) },
      fileName,
      now: now(),
    })
  }),
}
