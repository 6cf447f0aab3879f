import { call } from '../call'

export const webCalls = {
  'web/Info getVersion': call({}).answers<{ version_number: string, android_apk: string }>(),
}
