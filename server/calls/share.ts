/*
 * Turns requests to share something into a page path or a poster address, and refuses what can't
 * be shared.
 */
import type { shareCalls } from '@contract/calls/share'
import type { Handlers } from './handler'
import { readShared } from '../data/shared'
import { decoded } from './decoded'
import { ok, refuse } from './handler'

export const shareHandlers: Handlers<typeof shareCalls> = {
  'share/Path getSharePath': (_, { path }) => {
    // Drops one leading slash: `/pages/a` gives `pages/a`, while a bare `pages/` doesn't match.
    const page = /^\/?(pages\/.+)$/.exec(decoded(path))?.[1]
    return page ? ok(page) : refuse('该页面不能分享')
  },

  'share/Poster getPoster': async ({ db }, { group, id }) => {
    const kind = group === 'planWxCode' ? 'plan' : group
    if (!await readShared(db, kind, id))
      return refuse(kind === 'plan' ? '该计划未公开' : '内容不存在')
    return ok(`/share/poster/${kind}/${id}.svg${group === 'planWxCode' ? '?code' : ''}`)
  },
}
