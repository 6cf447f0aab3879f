/*
 * Keeps routes that signed-in users save, passing the caller's id to storage with each request to
 * add, list or remove.
 */
import type { cacheCalls } from '@contract/calls/cache'
import type { Handlers } from './handler'
import { listRoutes, removeRoute, saveRoute } from '../data/people/savedRoutes'
import { ok, refuse, signedIn } from './handler'

export const cacheHandlers: Handlers<typeof cacheCalls> = {
  'Cache addData': signedIn(async ({ db, me }, { data_json }) => {
    // No id means that nothing was stored, which is reported as having too many routes.
    const id = await saveRoute(db, me.id, data_json)
    return id ? ok(id) : refuse('保存的路线太多了，请先删除一些')
  }),
  'Cache getData': signedIn(async ({ db, me }, { page }) => ok(await listRoutes(db, me.id, page))),
  'Cache delData': signedIn(async ({ db, me }, { id }) => await removeRoute(db, me.id, id) ? ok(true, '删除成功') : refuse('该记录不存在')),
}
