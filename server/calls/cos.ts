import type { cosCalls } from '@contract/calls/cos'
import type { Handlers } from './handler'
import { newUploadKey } from '../data/uploadKeys'
import { fileTypes } from '../store/types'
import { ok, refuse, signedIn } from './handler'

export const cosHandlers: Handlers<typeof cosCalls> = {
  'cos getKey': signedIn(async ({ db, me }, { suffix }) => {
    const type = suffix.toLowerCase()
    if (!Object.hasOwn(fileTypes, type))
      return refuse('不支持的文件类型')
    const { secretId, secretKey, sessionToken, objectKey } = await newUploadKey(db, me.id, type)
    return ok({
      key: { credentials: { tmpSecretId: secretId, tmpSecretKey: secretKey, sessionToken } },
      config: { prefix: '/store/' },
      fileName: objectKey,
    })
  }),
}
