/*
 * Ties counting, listing and marking of notices to the caller's own id, so a request can't name
 * another user; marking is awaited before true is answered.
 */
import type { notifyCalls } from '@contract/calls/notify'
import type { Handlers } from './handler'
import { countUnseenNotices, listNotices, seeNotices } from '../data/people/notices'
import { ok, own, ownRows, signedIn } from './handler'

export const notifyHandlers: Handlers<typeof notifyCalls> = {
  'notify/Log getNotMsg': own(0, ({ db, me }) => countUnseenNotices(db, me.id)),
  'notify/Log getList': ownRows(({ db, me }, { page, group }) => listNotices(db, me.id, page, group)),
  'notify/Log seeMsg': signedIn(async ({ db, me }) => {
    await seeNotices(db, me.id)
    return ok(true)
  }),
}
