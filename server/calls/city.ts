import type { cityCalls } from '@contract/calls/city'
import type { Handlers } from './handler'
import { openCities, provinces, searchCities } from '../services/gazetteer/cities'
import { ok } from './handler'

export const cityHandlers: Handlers<typeof cityCalls> = {
  'city/Config getOpenList': () => ok(openCities),
  'city/Config searchCity': (_, { city }) => ok(searchCities(openCities, city)),
  'city/Group getHotList': () => ok(openCities.slice(0, 12)),
  'city/Group getProvinceList': () => ok(provinces
    .filter(({ province }) => openCities.some(city => city.province === province))
    .map(({ code, province }) => ({ id: Number(code), province_name: province }))),
  'city/Group getCityList': (_, { province_name }) => ok(openCities.filter(city => city.province === province_name)),
}
