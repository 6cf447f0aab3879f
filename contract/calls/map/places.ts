import type { PlaceDetail, PlaceRecord } from '../../records/place'
import { z } from 'zod'
import { call, id, latitude, longitude, number, page, search, text } from '../../call'

const unknown = z.literal('')
/** A place keeps it, and lists show it to everybody. */
const region = z.string().max(50)
const spot = { province_name: region, city_name: region, name: z.string().max(100), longitude: z.union([longitude, unknown]), latitude: z.union([latitude, unknown]) }

export const mapPlaceCalls = {
  /** The id of the place, 0 when it isn't known yet. */
  'map.Location checkLocation': call(spot).answers<number>(),
  /** Finds the place or adds it. */
  'map.Location locationToId': call({ ...spot, image: text, group_name: z.string().max(20).optional() }).answers<PlaceDetail>(),
  /** Takes back a place that the user has added; false where others were: it stays for them, without his picture. */
  'map.Location removeData': call({ id }).answers<boolean>(),
  'map/Location getInfo': call({ id }).answers<PlaceDetail>(),
  'map/Location searchLocation': call({ page, search, province_name: text.optional(), city_name: text.optional(), area_name: text.optional() }).answers<PlaceRecord[]>(),
  'map/Location getNearbyGpsLocation': call({ longitude, latitude, page, getNumber: number.optional() }).answers<PlaceRecord[]>(),
  /** The user would like to find places where there are none on record: in a region, or around a point. */
  'map/Location addWish': call({ province_name: text.optional(), city_name: text.optional(), area_name: text.optional(), latitude: latitude.optional(), longitude: longitude.optional() }).answers<boolean>(),
}
