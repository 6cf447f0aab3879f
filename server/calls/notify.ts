import type { notifyCalls } from '@contract/calls/notify'
import type { Handlers } from './handler'
import { countUnseenNotices } from '../data/people/social'
import { ok } from './handler'

export const notifyHandlers: Handlers<typeof notifyCalls> = {
  'notify/Log getNotMsg': async ({ db, me }) => ok(me ? await countUnseenNotices(db, me.id) : 0),
}
