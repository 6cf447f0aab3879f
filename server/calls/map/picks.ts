/*
 * Keeps a user's log of picked places, with adding, listing and removing, each tied to his own id.
 */
import type { mapPickCalls } from '@contract/calls/map/picks'
import type { Handlers } from '../handler'
import { forgetPickedPlace, listPickedPlaces, logPlace } from '../../data/places/pickedPlaces'
import { ok, ownRows, refuse, signedIn } from '../handler'

export const mapPickHandlers: Handlers<typeof mapPickCalls> = {
  'map/Log addLog': signedIn(async ({ db, me }, { name, data }) => {
    // Its result isn't used: the answer is true once the call has finished without throwing.
    await logPlace(db, me.id, name, data)
    return ok(true)
  }),
  'map/Log getLog': ownRows(({ db, me }, query) => listPickedPlaces(db, me.id, query)),
  'map/Log removeLog': signedIn(async ({ db, me }, { id }) =>
    await forgetPickedPlace(db, me.id, id) ? ok(true, '删除成功') : refuse('记录不存在')),
}
