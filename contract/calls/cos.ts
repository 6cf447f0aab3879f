import { call, text } from '../call'

/** May use up one upload: the key fits the one object that the server named. */
export interface UploadKey {
  key: { credentials?: { tmpSecretId: string, tmpSecretKey: string, sessionToken: string } }
  config: { prefix: string }
  fileName: string
  /** The server's time in seconds, by which the upload is signed: phones' clocks may be hours off. */
  now: number
}

export const cosCalls = {
  /** The suffix is the file's own, such as ".jpg". */
  'cos getKey': call({ suffix: text }).answers<UploadKey>(),
}
