import type { OpenCity } from '../records/city'
import { z } from 'zod'
import { call, text } from '../call'

export interface Specialty { id: number, name: string, image: string }

export const cityCalls = {
  // Cities with places on record.
  'city/Config getOpenList': call({}).answers<OpenCity[]>(),
  'city/Config searchCity': call({ city: text }).answers<OpenCity[]>(),
  /** Dishes that a city is known for. */
  'city/Specialty getList': call({ city_code: z.coerce.string().max(20), group: z.string().max(20).optional() }).answers<Specialty[]>(),
  'city/Group getHotList': call({}).answers<OpenCity[]>(),
  'city/Group getProvinceList': call({}).answers<{ id: number, province_name: string }[]>(),
  'city/Group getCityList': call({ province_name: text }).answers<OpenCity[]>(),
}
