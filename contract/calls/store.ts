import type { PickupPoint } from '../records/shop'
import type { StoreRecord } from '../records/store'
import { z } from 'zod'
import { call, id, latitude, longitude, sendKey, text } from '../call'

const line = z.string().trim().max(100)

/** A store that somebody hands in. */
const submitted = z.object({
  id: z.literal(''),
  group_id: id,
  name: line.min(1),
  image: z.string().max(1000),
  note: z.string().trim().min(1).max(2000),
  more_images: z.literal(''),
  rich_text_json: z.literal(''),
  realname: line.min(1),
  phone: z.string().trim().max(30),
  province_name: text,
  city_name: text,
  area_name: line,
  address: line.min(1),
  latitude,
  longitude,
  openhours: line,
  openweeks: z.array(z.enum(['1', '2', '3', '4', '5', '6', '7'])).max(7),
  specialty_ids: z.array(id).max(200),
})

export type SubmittedStore = z.input<typeof submitted>

export const storeCalls = {
  /** Where a product can be fetched; the next one first when the buyer tells where he is. */
  'store.list': call({ goods_id: id, lat: latitude.or(z.literal('')).optional(), lng: longitude.or(z.literal('')).optional() }).answers<PickupPoint[]>(),
  'store/Common getStoreInfo': call({ id }).answers<StoreRecord>(),
  /** The kinds that a store can be of. */
  'store/Submit getGroup': call({}).answers<{ id: number, name: string }[]>(),
  'store/Submit sendData': call({ model: submitted, key: sendKey }).answers<number>(),
}
