import type { wxcodeCalls } from '@contract/calls/wxcode'
import type { Handlers } from './handler'
import { ok, refuse } from './handler'

/** A share code names a page in a few letters, such as plan-7. */
const sharedPages = new Map([
  ['plan', 'pages/travels/info'],
  ['square', 'pages/square/info'],
  ['user', 'pages/public/userPage'],
])

export const wxcodeHandlers: Handlers<typeof wxcodeCalls> = {
  'Wxcode sceneToPath': (_, { scene }) => {
    const [, kind = '', id] = /^([a-z]+)-(\d+)$/.exec(scene) ?? []
    const page = sharedPages.get(kind)
    return page ? ok(`${page}?id=${id}`) : refuse('分享码无效')
  },
}
