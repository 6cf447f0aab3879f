import type { OpenCity } from '../records/city'
import { call, text } from '../call'

export const cityCalls = {
  // Cities with places on record.
  'city/Config getOpenList': call({}).answers<OpenCity[]>(),
  'city/Config searchCity': call({ city: text }).answers<OpenCity[]>(),
  'city/Group getHotList': call({}).answers<OpenCity[]>(),
  'city/Group getProvinceList': call({}).answers<{ id: number, province_name: string }[]>(),
  'city/Group getCityList': call({ province_name: text }).answers<OpenCity[]>(),
}
