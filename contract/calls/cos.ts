import { call, text } from '../call'

/** May use up one upload: the key fits the one object that the server named. */
export interface UploadKey {
  key: { credentials?: { tmpSecretId: string, tmpSecretKey: string, sessionToken: string } }
  config: { prefix: string }
  fileName: string
}

export const cosCalls = {
  /** The suffix is the file's own, such as ".jpg". */
  'cos getKey': call({ suffix: text }).answers<UploadKey>(),
}
