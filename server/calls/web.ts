import type { webCalls } from '@contract/calls/web'
import type { Handlers } from './handler'
import packageFile from '../../package.json'
import { ok } from './handler'

export const webHandlers: Handlers<typeof webCalls> = {
  // Phones are told of a newer version only while there is a package to install.
  'web/Info getVersion': ({ settings: { androidPackage } }) => ok({
    version_number: androidPackage && packageFile.version,
    android_apk: androidPackage,
  }),
}
