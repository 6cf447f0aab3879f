/*
 * Serves the pages of a city: its settings, icons, plans, stores, specialties and tags. Most calls
 * first turn the code they are sent into a known city and refuse when there is none. The mixed
 * feed fetches stores and plans side by side, brings both to one row shape and weaves them
 * together. Reading is open to everybody, while adding or liking a tag needs a signed-in user.
 */
import type { cityCalls } from '@contract/calls/city'
import type { PlanCardRecord } from '@contract/records/plan'
import type { Activity, HotRecord } from '@contract/records/store'
import type { StoreKind } from '../data/places/stores'
import type { Handlers } from './handler'
import { addTag, likeTag, listHotGroups, listIcons, listTags } from '../data/places/cityPages'
import { listStores } from '../data/places/stores'
import { browsePlans } from '../data/plans/feeds'
import { pictures } from '../pictures/urls'
import { openCities, provinces, resolveCity } from '../services/gazetteer/cities'
import { citiesMeant } from '../services/gazetteer/meant'
import { specialties } from '../services/gazetteer/specialties'
import { ok, refuse, signedIn } from './handler'
import { isTooFast, tooFast } from './pace'

const noCity = refuse('没有找到这座城市')
/**
 * The number of specialties on a page.
 */
const SPECIALTIES = 20
/** So many stores stand between two things to do. */
const BETWEEN = 3

/**
 * Maps the feed's modes to kinds of store. The mode "huodong" has no entry because it shows
 * activities alone and never asks for stores.
 */
const storeModes: Record<string, StoreKind> = { suibian: 'all', meishi: 'food', zhusu: 'beds', bendi: 'services' }

/**
 * Gives a plan the shape of a feed row. Without a note, a plan of 3 days with 8 places is
 * described as "3天，8个地点".
 */
function toActivity({ id, image, name, note, day, map_count }: PlanCardRecord): Activity {
  return { view_type: 'huodong', image, group: '活动', name, note: note || `${day}天，${map_count}个地点`, jump_type: 'plan', plan_id: id, path: '' }
}

/** The list of stores with an activity after every few of them; what is left of either follows. */
function mixed(stores: HotRecord[], activities: HotRecord[]): HotRecord[] {
  // Taking activities out with `splice` shortens the list, so a copy is used and the caller's
  // array stays whole.
  const rest = [...activities]
  // With seven stores and three activities the order is three stores, an activity, three stores,
  // an activity, the last store, the last activity. Once the activities run out, `splice` gives
  // nothing and the stores simply go on.
  return [...stores.flatMap((store, i) => i % BETWEEN === BETWEEN - 1 ? [store, ...rest.splice(0, 1)] : store), ...rest]
}

export const cityHandlers: Handlers<typeof cityCalls> = {
  'city/Config getOpenList': () => ok(openCities),
  'city/Config searchCity': (_, { city }) => ok(citiesMeant(city)),
  'city/Group getHotList': () => ok(openCities.slice(0, 12)),
  'city/Group getProvinceList': () => ok(provinces
    .filter(({ province }) => openCities.some(city => city.province === province))
    .map(({ code, province }) => ({ id: Number(code), province_name: province }))),
  'city/Group getCityList': (_, { province_name }) => ok(openCities.filter(city => city.province === province_name)),

  'city/Config cityConfig': (_, { code }) => {
    const city = resolveCity(code)
    if (!city)
      return noCity
    // A city can be resolved without being among the open ones. `open` is then undefined, and the
    // top image falls back to a scene picture made from the code.
    const open = openCities.find(known => known.code === city.code)
    return ok({ ...city, id: Number(city.code), province_name: city.province, page_top_image: open?.page_top_image ?? pictures.scene(city.code), top_font_color: '#ffffff', city_color: '#3a7bfd' })
  },
  'city/Config getCityCodeInfo': (_, { city_code }) => {
    const city = resolveCity(city_code)
    return city ? ok({ province_name: city.province, city_name: city.name }) : noCity
  },
  'city/Config getTopIcon': async ({ db }, { code }) => {
    // One food store is enough to know that there are any, hence the size of 1.
    const [store] = await listStores(db, { city_code: code, size: 1, kind: 'food' })
    return ok(await listIcons(db, code, { places: openCities.some(city => city.code === code), food: specialties(code).length > 0, stores: Boolean(store) }))
  },
  'city/Config getHotGroup': async ({ db }, { city_code }) => ok(await listHotGroups(db, city_code)),

  'city/Plan getPlan': async ({ db, me }, { city_code }) => {
    // Plans are searched by the city's name, not its code, so the code has to be resolved first.
    const city = resolveCity(city_code)
    return city ? ok(await browsePlans(db, me?.id, { address_key: city.name })) : noCity
  },
  'city/Hot getHotData': async ({ db, me }, { page, mode, city_code }) => {
    const city = resolveCity(city_code)
    if (!city)
      return noCity
    // "suibian" shows stores and activities, "huodong" activities alone, and the other modes
    // stores alone. The side that isn't wanted becomes an empty list, which `mixed` handles
    // without a special case.
    const withPlans = mode === 'suibian' || mode === 'huodong'
    const [stores, plans] = await Promise.all([
      mode === 'huodong' ? [] : listStores(db, { city_code: city.code, page, kind: storeModes[mode] }),
      withPlans ? browsePlans(db, me?.id, { address_key: city.name, show_status: 'all', page }) : [],
    ])
    // `view_type` tells the page which kind of row it has; stores get theirs here, activities in
    // `toActivity`.
    return ok(mixed(stores.map(store => ({ ...store, view_type: 'store' as const })), plans.map(toActivity)))
  },

  'city/Specialty getList': (_, { city_code, group, page, search }) => {
    // The form for stores searches through everything; whoever names no group wants something to eat.
    const found = specialties(city_code, group ?? (search === undefined ? 'food' : undefined)).filter(({ name }) => name.includes(search?.trim() ?? ''))
    // Pages count from 1: page 2 takes the entries at 20 to 39, and a page past the end is empty.
    // Without a page the whole list is returned.
    return ok(page ? found.slice((page - 1) * SPECIALTIES, page * SPECIALTIES) : found)
  },
  // Beds and services are listed here only where they sell what is asked for.
  'city/Store getStoreList': async ({ db }, query) => ok(await listStores(db, { ...query, kind: query.specialty_ids?.length ? 'all' : 'food' })),

  'city/Tag getCityTag': async ({ db }, { code }) => ok(await listTags(db, code)),
  'city/Tag addTag': signedIn(async ({ db, me }, { code, name }) => {
    // Trimming comes first, so that blanks alone count as no word and don't add to the length.
    const word = name.trim()
    const city = resolveCity(code)
    if (!word || !city)
      return refuse(word ? '没有找到这座城市' : '请输入城市印象')
    if (word.length > 12)
      return refuse('城市印象最多12个字')
    // The pace is checked after the word and the city, so input refused for those reasons never
    // reaches it.
    if (await isTooFast({ db, me }, 'tag'))
      return tooFast
    // The tag is stored under the resolved city's code rather than the text that was sent. A falsy
    // result is reported as a tag that somebody has already given.
    return await addTag(db, me.id, city.code, word) ? ok(true, '提交成功') : refuse('已经有人这样说过了')
  }),
  'city/Tag tagLike': signedIn(async ({ db, me }, { id }) => await likeTag(db, me.id, id) ? ok(true, '点赞成功') : refuse('您已赞过该标签')),
}
