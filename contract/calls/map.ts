import type { CheckInSummary, MapPlace, PlaceDetail, PlaceRecord } from '../records/place'
import { z } from 'zod'
import { call, id, latitude, longitude, number, page, search, text, toggle } from '../call'

const unknown = z.literal('')
/** A place keeps it, and lists show it to everybody. */
const region = z.string().max(50)
const spot = { province_name: region, city_name: region, name: z.string().max(100), longitude: z.union([longitude, unknown]), latitude: z.union([latitude, unknown]) }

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

/** A place as somebody picked it; what else its source knew of it comes along. */
const pickedPlace = z.looseObject({ title: z.string().max(200) })
export type PickedPlaceRecord = Partial<MapPlace> & { title: string }

/** That somebody was at a place, and what he says of it. */
const comment = z.object({
  location_id: id,
  score: z.number().int().min(1).max(5),
  tag_list: z.array(z.string().max(20)).max(30),
  content: z.string().max(2000),
  images: z.array(z.string().max(1000)).max(99),
  /** Unix seconds; now, where it is absent. */
  sign_time: number.refine(seconds => seconds >= 0 && seconds < 2 ** 32, '时间有误').optional(),
})

export const mapCalls = {
  /** The id of the place, 0 when it isn't known yet. */
  'map.Location checkLocation': call(spot).answers<number>(),
  /** Finds the place or adds it. */
  'map.Location locationToId': call({ ...spot, image: text, group_name: z.string().max(20).optional() }).answers<PlaceDetail>(),
  'map/Location getInfo': call({ id }).answers<PlaceDetail>(),
  'map/Location searchLocation': call({ page, search, province_name: text.optional(), city_name: text.optional(), area_name: text.optional() }).answers<PlaceRecord[]>(),
  'map/Location getNearbyGpsLocation': call({ longitude, latitude, page, getNumber: number.optional() }).answers<PlaceRecord[]>(),
  /** The user would like to find places where there are none on record: in a region, or around a point. */
  'map/Location addWish': call({ province_name: text.optional(), city_name: text.optional(), area_name: text.optional(), latitude: latitude.optional(), longitude: longitude.optional() }).answers<boolean>(),

  // The places that a user picked lately.
  'map/Log addLog': call({ name: z.string().max(200), data: pickedPlace }).answers<boolean>(),
  'map/Log getLog': call({ page, search }).answers<{ id: number, data: PickedPlaceRecord }[]>(),
  'map/Log removeLog': call({ id }).answers<boolean>(),

  'map.location.comment.Config getTag': call({ location_id: id }).answers<{ name: string }[]>(),
  'map.location.comment.Info addComment': call({ model: comment }).answers<number>(),

  'map.location.Collect getMyLog': call({ page, search }).answers<{ location_id: number, dataInfo: PlaceRecord }[]>(),
  'map.location.Collect getInfo': call({}).answers<CheckInSummary>(),
  'map.location.Collect editData': call({ id, mode: toggle }).answers<0 | 1>(),
  /** The same entries in the same order, each telling whether the reader has been there. */
  'map.location.Collect userIsCommentList': call({ location_list: z.array(mention).max(2000) }).answers<(z.output<typeof mention> & { is_comment: boolean })[]>(),
}
