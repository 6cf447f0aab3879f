import type { CityIcon, CityPage, CityTag, HotGroup, OpenCity } from '../records/city'
import type { PlanCardRecord } from '../records/plan'
import type { HotRecord, StoreRecord } from '../records/store'
import { z } from 'zod'
import { call, id, page, search, text } from '../call'

export interface Specialty {
  id: number
  name: string
  image: string
  is_hot: boolean
  /** What it is, in a sentence. */
  note: string
}

const code = z.coerce.string().max(20)

export const cityCalls = {
  // Cities with places on record.
  'city/Config getOpenList': call({}).answers<OpenCity[]>(),
  /** Those that the text names, or in which lies what it names. */
  'city/Config searchCity': call({ city: text }).answers<OpenCity[]>(),
  'city/Group getHotList': call({}).answers<OpenCity[]>(),
  'city/Group getProvinceList': call({}).answers<{ id: number, province_name: string }[]>(),
  'city/Group getCityList': call({ province_name: text }).answers<OpenCity[]>(),

  // The page of any city.
  'city/Config cityConfig': call({ code }).answers<CityPage>(),
  'city/Config getCityCodeInfo': call({ city_code: code }).answers<{ province_name: string, city_name: string }>(),
  'city/Config getTopIcon': call({ code }).answers<CityIcon[]>(),
  'city/Config getHotGroup': call({ city_code: code }).answers<HotGroup[]>(),
  'city/Plan getPlan': call({ city_code: code }).answers<PlanCardRecord[]>(),
  /** Stores, and plans as things to do. */
  'city/Hot getHotData': call({ page, mode: z.enum(['suibian', 'huodong', 'meishi', 'zhusu', 'bendi']), city_code: code }).answers<HotRecord[]>(),

  /** What a city is known for: "food" to eat there, "snacks" to take home. The whole list without a page. */
  'city/Specialty getList': call({ city_code: code, group: z.string().max(20).optional(), page, search }).answers<Specialty[]>(),
  /** Those that sell any of the specialties; all without one. */
  'city/Store getStoreList': call({ page, city_code: code, specialty_ids: z.array(id).max(200).optional(), search }).answers<StoreRecord[]>(),

  'city/Tag getCityTag': call({ code }).answers<CityTag[]>(),
  'city/Tag addTag': call({ code, name: z.string().max(100) }).answers<boolean>(),
  /** Each user counts once. */
  'city/Tag tagLike': call({ id }).answers<boolean>(),
}
