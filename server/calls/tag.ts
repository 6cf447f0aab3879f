/*
 * Serves topics, a short row of open cities and the built-in labels to everybody, and lets
 * signed-in users keep labels of their own. Personal labels are addressed by user, group and name
 * together, without an id.
 */
import type { tagCalls } from '@contract/calls/tag'
import type { Handlers } from './handler'
import { addLabel, listLabels, removeLabel } from '../data/people/labels'
import { currentTopics } from '../data/posts/topics'
import { openCities, shortName } from '../services/gazetteer/cities'
import { placeLabels, trafficLabels } from '../services/labels'
import { ok, ownRows, refuse, signedIn } from './handler'

export const tagHandlers: Handlers<typeof tagCalls> = {
  'tag/Search getList': async ({ db }) => ok(await currentTopics(db)),
  'tag/Search getListImg': () => ok(openCities.slice(0, 12).map(city => ({
    name: shortName(city),
    image: city.page_top_image,
    scenic_note: city.scenic_note,
    views: city.views,
    city_code: city.city_code,
  }))),
  'tag/Info getSysTagAll': () => ok({ location: placeLabels, traffic: trafficLabels }),

  'tag/Info getUserTag': ownRows(({ db, me }, { group }) => listLabels(db, me.id, group)),
  'tag/Info addTag': signedIn(async ({ db, me }, { group, name }) =>
    await addLabel(db, me.id, group, name) ? ok(true, '添加成功') : refuse('标签已存在')),
  'tag/Info removeTag': signedIn(async ({ db, me }, { group, name }) => {
    // The outcome is not looked at, so removing a label that is already gone is answered like the
    // first removal.
    await removeLabel(db, me.id, group, name)
    return ok(true, '删除成功')
  }),
}
