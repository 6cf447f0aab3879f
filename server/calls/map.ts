/*
 * Answers the app's calls about places: finding or adding one, searching, wishing for a region,
 * picked places, check-ins and collections. Coordinates go through pointOf where a place is
 * identified or a wish made, and the geocoder and the list of cities fill in what the app didn't
 * send. Handlers that work without a signed-in user pass me?.id or answer with an empty list,
 * while those in signedIn use me.id directly.
 */
import type { mapCalls } from '@contract/calls/map'
import type { Handlers } from './handler'
import { DEFAULT_PLACE_IMAGE } from '@contract/records/plan'
import { pointOf } from '@contract/records/point'
import { forgetPickedPlace, listPickedPlaces, logPlace } from '../data/places/pickedPlaces'
import { addPlace, collectedPlaces, collectPlace, findPlace, getPlace, nearbyPlaces, searchPlaces, summariseCheckIns, visitedPlaces } from '../data/places/places'
import { checkIn, tagsOfPlace } from '../data/places/visits'
import { wishForRegion } from '../data/places/wishes'
import { services } from '../services'
import { isOwnPicture } from '../services/bucket'
import { resolveCity } from '../services/gazetteer/cities'
import { ok, refuse, signedIn } from './handler'

/** What can be said of any place. */
const usualTags = ['风景好', '值得一去', '适合拍照', '人少安静', '交通方便', '适合带娃', '性价比高', '需要排队']

/**
 * The nearby search keeps its page size between 1 and 50: 0 becomes 1, 200 becomes 50, and a size
 * left out becomes 20. For collecting, mode 1 adds the place and another mode takes it off.
 */
export const mapHandlers: Handlers<typeof mapCalls> = {
  'map.Location checkLocation': async ({ db }, { name, province_name, city_name, ...where }) =>
    ok(await findPlace(db, { name, province_name, city_name, point: pointOf(where) }) ?? 0),

  'map.Location locationToId': signedIn(async ({ db, me, settings }, { name, province_name, city_name, image, group_name = '景点', ...where }) => {
    // Can come out empty, which is why it is tested before a place is added.
    const point = pointOf(where)
    const wanted = name.trim()
    // Looked up first, so a place that is already known is reused and needs neither the geocoder
    // nor the checks below.
    let id = await findPlace(db, { name: wanted, province_name, city_name, point })
    if (!id) {
      // Tested after the lookup on purpose: a known place may be found without a position, but a
      // new one can't be stored without it.
      if (!wanted || !point)
        return refuse('缺少地点的名称或位置')
      const known = await services.geocoder.addressOf(point)
      // The city the app named wins; the geocoder's city is used when that name can't be resolved.
      const city = resolveCity(city_name) ?? resolveCity(known?.city)
      // The district is taken over when the geocoder's city is the chosen one. If the app names
      // 杭州市 but the point lies in 上海市, the district stays empty rather than belonging to another
      // city.
      id = await addPlace(db, {
        name: wanted,
        province: city?.province ?? province_name,
        city: city?.name ?? city_name,
        district: known?.city === city?.name ? known?.district : '',
        address: known?.address ?? '',
        label: group_name,
        // Everybody sees it, and pages show no pictures of other servers.
        image: isOwnPicture(settings, image) ? image : DEFAULT_PLACE_IMAGE,
        ...point,
        addedBy: me.id,
      })
    }
    // Read back for both paths, so a new place and a found one are answered in the same form.
    const place = await getPlace(db, me.id, id)
    return place ? ok(place) : refuse('地点不存在')
  }),

  'map/Location getInfo': async ({ db, me }, { id }) => {
    const place = await getPlace(db, me?.id, id)
    return place ? ok(place) : refuse('地点不存在')
  },

  'map/Location searchLocation': async ({ db }, query) => ok(await searchPlaces(db, query)),

  'map/Location getNearbyGpsLocation': async ({ db }, { getNumber = 20, page, ...point }) =>
    ok(await nearbyPlaces(db, point, page, Math.min(Math.max(getNumber, 1), 50))),
  'map/Location addWish': signedIn(async ({ db, me }, { province_name, city_name, area_name, ...where }) => {
    const point = pointOf(where)
    // Without a point the geocoder isn't asked, and the names that the app sent are used instead.
    const around = point && await services.geocoder.addressOf(point)
    // The geocoder's region replaces the sent one as a whole; the two are not mixed field by
    // field.
    const region = around ?? { province: province_name, city: city_name, district: area_name }
    // A province or a city is enough, but a district alone is not.
    if (!region.province && !region.city)
      return refuse('请先选择地区')
    await wishForRegion(db, me.id, region)
    return ok(true)
  }),

  'map/Log addLog': signedIn(async ({ db, me }, { name, data }) => {
    await logPlace(db, me.id, name, data)
    return ok(true)
  }),
  'map/Log getLog': async ({ db, me }, query) => ok(me ? await listPickedPlaces(db, me.id, query) : []),
  'map/Log removeLog': signedIn(async ({ db, me }, { id }) =>
    await forgetPickedPlace(db, me.id, id) ? ok(true, '删除成功') : refuse('记录不存在')),

  'map.location.comment.Config getTag': async ({ db }, { location_id }) => {
    const said = await tagsOfPlace(db, location_id)
    // A Set keeps the first of equal names, so visitors' tags come before the usual ones. Three
    // said tags, one of them usual, give 3 + 7 = 10 names; twelve different said tags leave no
    // room for usual ones.
    return ok([...new Set([...said, ...usualTags])].slice(0, 12).map(name => ({ name })))
  },
  'map.location.comment.Info addComment': signedIn(async ({ db, me }, { model: { sign_time, ...comment } }) => {
    // sign_time is in seconds and Date wants milliseconds. Left out or 0, it means now.
    const id = await checkIn(db, me.id, { ...comment, visitedAt: sign_time ? new Date(sign_time * 1000) : new Date() })
    return id ? ok(id, '打卡成功') : refuse('地点不存在')
  }),

  'map.location.Collect getMyLog': async ({ db, me }, query) => {
    const rows = me ? await collectedPlaces(db, me.id, query) : []
    return ok(rows.map(dataInfo => ({ location_id: dataInfo.id, dataInfo })))
  },
  'map.location.Collect getInfo': async ({ db, me }) => ok(await summariseCheckIns(db, me?.id)),

  'map.location.Collect editData': signedIn(async ({ db, me }, { id, mode }) =>
    await collectPlace(db, me.id, id, mode === 1) ? ok(mode, mode ? '收藏成功' : '已取消收藏') : refuse('地点不存在')),

  'map.location.Collect userIsCommentList': async ({ db, me }, { location_list }) => {
    // Nobody signed in, or nothing asked about, means no query; the sets below are then empty and
    // each entry gets false.
    const visited = me && location_list.length ? await visitedPlaces(db, me.id) : []
    const ids = new Set(visited.map(place => place.id))
    // Keys are city and name with a space between, such as "杭州市 西湖", with a further key for each
    // other name of the place. The lookup below must build its key in the same way.
    const names = new Set(visited.flatMap(place => [place.name, ...place.otherNames].map(name => `${place.city} ${name}`)))
    return ok(location_list.map(entry => ({
      ...entry,
      is_comment: entry.type === 'id' ? ids.has(entry.id ?? 0) : names.has(`${resolveCity(entry.city_name || entry.province_name)?.name} ${entry.name}`),
    })))
  },
}
