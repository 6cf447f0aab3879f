import type { CheckInSummary, PlaceDetail, PlaceRecord } from '../records/place'
import { z } from 'zod'
import { call, id, latitude, longitude, number, page, search, text, toggle } from '../call'

const unknown = z.literal('')
const spot = { province_name: text, city_name: text, name: z.string().max(100), longitude: z.union([longitude, unknown]), latitude: z.union([latitude, unknown]) }

/** Which places an entry of a plan speaks of, and where in the plan it stands. */
const mention = z.object({
  type: z.enum(['id', 'name']),
  id: id.optional(),
  province_name: text.optional(),
  city_name: text.optional(),
  name: text.optional(),
  current: z.number().optional(),
  index: z.number().optional(),
  linkIndex: z.number().optional(),
})

export const mapCalls = {
  /** The id of the place, 0 when it isn't known yet. */
  'map.Location checkLocation': call(spot).answers<number>(),
  /** Finds the place or adds it. */
  'map.Location locationToId': call({ ...spot, image: text, group_name: z.string().max(20).optional() }).answers<PlaceDetail>(),
  'map/Location getInfo': call({ id }).answers<PlaceDetail>(),
  'map/Location searchLocation': call({ page, search, province_name: text.optional(), city_name: text.optional(), area_name: text.optional() }).answers<PlaceRecord[]>(),
  'map/Location getNearbyGpsLocation': call({ longitude, latitude, page, getNumber: number.optional() }).answers<PlaceRecord[]>(),

  'map.location.Collect getInfo': call({}).answers<CheckInSummary>(),
  'map.location.Collect editData': call({ id, mode: toggle }).answers<0 | 1>(),
  /** The same entries in the same order, each telling whether the reader has been there. */
  'map.location.Collect userIsCommentList': call({ location_list: z.array(mention).max(2000) }).answers<(z.output<typeof mention> & { is_comment: boolean })[]>(),
}
