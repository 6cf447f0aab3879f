import type { cityCalls } from '@contract/calls/city'
import type { Handlers } from './handler'
import { pictures } from '../pictures/urls'
import { openCities, provinces, searchCities } from '../services/gazetteer/cities'
import { dishes } from '../services/gazetteer/tables'
import { ok } from './handler'

export const cityHandlers: Handlers<typeof cityCalls> = {
  'city/Config getOpenList': () => ok(openCities),
  'city/Config searchCity': (_, { city }) => ok(searchCities(openCities, city)),
  'city/Specialty getList': (_, { city_code }) => ok(dishes.filter(dish => dish.city_code === city_code).map(({ id, name }) => ({ id, name, image: pictures.food(id) }))),
  'city/Group getHotList': () => ok(openCities.slice(0, 12)),
  'city/Group getProvinceList': () => ok(provinces
    .filter(({ province }) => openCities.some(city => city.province === province))
    .map(({ code, province }) => ({ id: Number(code), province_name: province }))),
  'city/Group getCityList': (_, { province_name }) => ok(openCities.filter(city => city.province === province_name)),
}
