/*
 * Lists pickup points, reads a single store and takes in stores that users submit. A submission
 * has its type, city and picture checked before the pace, so a form refused for one of these never
 * reaches isTooFast.
 */
import type { storeCalls } from '@contract/calls/store'
import type { Handlers } from './handler'
import { addStore, readStore } from '../data/places/stores'
import { listPickupPoints } from '../data/shop/pickup'
import { isOwnPicture } from '../services/bucket'
import { resolveCity } from '../services/gazetteer/cities'
import { storeTypes } from '../services/storeTypes'
import { ok, refuse, signedIn } from './handler'
import { isTooFast, tooFast } from './pace'

export const storeHandlers: Handlers<typeof storeCalls> = {
  'store.list': async ({ db }, { goods_id, lat, lng }) => ok(await listPickupPoints(db, goods_id, lat && lng ? { lat, lng } : undefined)),
  'store/Common getStoreInfo': async ({ db }, { id }) => {
    const store = await readStore(db, id)
    return store ? ok(store) : refuse('店铺不存在')
  },
  'store/Submit getGroup': () => ok(storeTypes),
  'store/Submit sendData': signedIn(async ({ db, me, settings }, { model, key }) => {
    const type = storeTypes.find(({ id }) => id === model.group_id)
    const city = resolveCity(model.city_name)
    // One test covers both lookups; the message asks for the type first, and for the address once
    // the type is found.
    if (!type || !city)
      return refuse(type ? '请选择店铺地址' : '请选择店铺类型')
    if (!isOwnPicture(settings, model.image))
      return refuse('请上传门店照片')
    if (await isTooFast({ db, me }, 'store'))
      return tooFast
    return ok(await addStore(db, me.id, city.code, type.name, model, key), '提交成功')
  }),
}
