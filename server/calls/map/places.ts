/*
 * Finds, adds, shows and takes back places, and records wishes for a region. Adding is a search
 * first: a place that is found is returned as it is, and a new one is completed with the geocoder
 * and the list of cities. Afterwards both are read back through getPlace, so the app gets one form
 * of answer.
 */
import type { mapPlaceCalls } from '@contract/calls/map/places'
import type { Handlers } from '../handler'
import { DEFAULT_PLACE_IMAGE } from '@contract/records/plan'
import { pointOf } from '@contract/records/point'
import { addPlace, findPlace, getPlace, nearbyPlaces, searchPlaces, takeBackPlaces } from '../../data/places/places'
import { wishForRegion } from '../../data/places/wishes'
import { isOfAnother } from '../../data/uploads/files'
import { services } from '../../services'
import { isOwnPicture } from '../../services/bucket'
import { resolveCity } from '../../services/gazetteer/cities'
import { ok, refuse, signedIn } from '../handler'
import { isTooFast, tooFast } from '../pace'

export const mapPlaceHandlers: Handlers<typeof mapPlaceCalls> = {
  'map.Location checkLocation': async ({ db }, { name, province_name, city_name, ...where }) =>
    ok(await findPlace(db, { name, province_name, city_name, point: pointOf(where) }) ?? 0),

  'map.Location locationToId': signedIn(async ({ db, me, settings }, { name, province_name, city_name, image, group_name = '景点', ...where }) => {
    const point = pointOf(where)
    const wanted = name.trim()
    // Uses the trimmed name, the same that would be stored, so spaces around a name don't lead to
    // a second place.
    let id = await findPlace(db, { name: wanted, province_name, city_name, point })
    if (!id) {
      // These matter for a new place alone; a lookup that succeeded doesn't get here.
      if (!wanted || !point)
        return refuse('缺少地点的名称或位置')
      // Finding known places isn't slowed down, and a request that comes too fast ends before the
      // geocoder is asked.
      if (await isTooFast({ db, me }, 'place'))
        return tooFast
      // May give nothing; address and district then stay without a value from it, and the place is
      // added all the same.
      const known = await services.geocoder.addressOf(point)
      const city = resolveCity(city_name) ?? resolveCity(known?.city)
      // The picture must be from our own storage and not belong to another user, otherwise the
      // default is used. The ownership query runs second, so it is spared for pictures from
      // elsewhere. The district is kept when the geocoder's city equals the chosen one.
      id = await addPlace(db, {
        name: wanted,
        province: city?.province ?? province_name,
        city: city?.name ?? city_name,
        district: known?.city === city?.name ? known?.district : '',
        address: known?.address ?? '',
        label: group_name,
        // Everybody sees it, and pages show no pictures of other servers.
        image: isOwnPicture(settings, image) && !await isOfAnother(db, settings, me.id, image) ? image : DEFAULT_PLACE_IMAGE,
        ...point,
        addedBy: me.id,
      })
    }
    const place = await getPlace(db, me.id, id)
    return place ? ok(place) : refuse('地点不存在')
  }),

  'map.Location removeData': signedIn(async ({ db, me }, { id }) => {
    // Three outcomes: undefined when the place isn't his to remove, true when it is gone, false
    // when it stays because others have been there.
    const isGone = await takeBackPlaces(db, me.id, id)
    // Must compare with undefined: a plain truth test would also refuse the false case, which is a
    // success with its own message.
    if (isGone === undefined)
      return refuse('只能删除自己添加的地点')
    return ok(isGone, isGone ? '删除成功' : '有其他人来过这里，地点会保留，你的图片已移除')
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
    // Without a point this stays empty, and the region is made of the names that the app sent.
    const around = point && await services.geocoder.addressOf(point)
    const region = around ?? { province: province_name, city: city_name, district: area_name }
    // Tested after the geocoder, so a position alone is enough for a wish if it leads to a
    // province or city.
    if (!region.province && !region.city)
      return refuse('请先选择地区')
    await wishForRegion(db, me.id, region)
    return ok(true)
  }),
}
