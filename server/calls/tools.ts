import type { toolCalls } from '@contract/calls/tools'
import type { Handlers } from './handler'
import { pointOf } from '@contract/records/point'
import { copyOf, keepCopy, rememberWebPicture } from '../data/places/foundPictures'
import { services } from '../services'
import { storePrefix } from '../services/bucket'
import { resolveCity } from '../services/gazetteer/cities'
import { pictureShelf } from '../uploads/pictureShelf'
import { ok, refuse, signedIn } from './handler'

export const toolHandlers: Handlers<typeof toolCalls> = {
  'tools/Map decodeGps': async (_, { lat, lng }) => {
    const found = await services.geocoder.addressOf({ latitude: lat, longitude: lng })
    if (!found)
      return ok({ code: 0 as const })
    const { title, ...data } = found
    return ok({ code: 1 as const, title, address: data.address, data })
  },

  // Nothing on this machine knows where a network address belongs.
  'tools/Common ipInfo': () => ok({ city: '' }),

  'tools/Weather getAddressWeather': async (_, { province_name, city_name }) => {
    const city = resolveCity(city_name) ?? resolveCity(province_name)
    if (!city)
      return refuse('没有找到这个城市的天气')
    const { now, days } = await services.weather.forecast(city)
    return ok({ observe: now, cityInfo: { province_name: city.province, city_name: city.name }, forecast_24h: days })
  },

  'tools/Dowimg getFileImage': signedIn(async ({ db, settings }, { model }) => {
    const { address_name, address, city } = model
    const found = await services.pictures.find({
      name: String(address_name || address || ''),
      city: String(city ?? ''),
      point: pointOf(model),
    }, pictureShelf({ db, settings }))
    if (!found)
      return ok({ status: '' as const, url: '' })
    if (found.stored)
      return ok({ status: 'cache' as const, url: found.url })
    const copy = await copyOf(db, found.url)
    if (copy)
      return ok({ status: 'cache' as const, url: copy })
    await rememberWebPicture(db, found.url)
    return ok({ status: 'web' as const, url: found.url })
  }),

  'tools/Dowimg setCosImage': signedIn(async ({ db, settings }, { web_image, cos_image }) =>
    cos_image.startsWith(storePrefix(settings)) && await keepCopy(db, web_image, cos_image) ? ok(true) : refuse('图片地址有误')),
}
