/*
 * Answers for the places a user has collected: his lists, his totals, adding or taking off, and
 * which places of a given list he has been to. The list of unfinished ones is the ordinary list
 * with unseen set. Mode 1 collects a place and another mode takes it off.
 */
import type { mapCollectCalls } from '@contract/calls/map/collect'
import type { Handlers } from '../handler'
import { visitedPlaces } from '../../data/places/places'
import { collectPlace, listWishedPlaces, summariseCheckIns } from '../../data/places/wishedPlaces'
import { resolveCity } from '../../services/gazetteer/cities'
import { ok, ownRows, refuse, signedIn } from '../handler'

export const mapCollectHandlers: Handlers<typeof mapCollectCalls> = {
  'map.location.Collect getMyLog': ownRows(({ db, me }, query) => listWishedPlaces(db, me.id, query)),
  'map.location.Collect getMyLogNoFinish': ownRows(({ db, me }, query) => listWishedPlaces(db, me.id, { ...query, unseen: true })),
  'map.location.Collect getInfo': async ({ db, me }) => ok(await summariseCheckIns(db, me?.id)),

  'map.location.Collect editData': signedIn(async ({ db, me }, { id, mode }) =>
    await collectPlace(db, me.id, id, mode === 1) ? ok(mode, mode ? '收藏成功' : '已取消收藏') : refuse('地点不存在')),

  'map.location.Collect userIsCommentList': async ({ db, me }, { location_list }) => {
    // The query is skipped when nobody is signed in or the list is empty.
    const visited = me && location_list.length ? await visitedPlaces(db, me.id) : []
    const ids = new Set(visited.map(place => place.id))
    // Other names count too, each joined to the city, as in "杭州市 西湖".
    const names = new Set(visited.flatMap(place => [place.name, ...place.otherNames].map(name => `${place.city} ${name}`)))
    // Entries of type 'id' are matched by id, the others by city and name. A city that can't be
    // resolved keeps the name it was sent with, so it can still match.
    return ok(location_list.map(entry => ({
      ...entry,
      is_comment: entry.type === 'id' ? ids.has(entry.id ?? 0) : names.has(`${resolveCity(entry.city_name || entry.province_name)?.name ?? entry.city_name ?? ''} ${entry.name}`),
    })))
  },
}
