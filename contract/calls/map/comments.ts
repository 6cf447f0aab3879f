import type { CheckInRow, PlaceComment } from '../../records/place'
import { z } from 'zod'
import { call, id, number, page, search, sendKey, toggle } from '../../call'

const moment = number.refine(seconds => seconds >= 0 && seconds < 2 ** 32, '时间有误')

/** That somebody was at a place, and what he says of it. */
const comment = z.object({
  location_id: id,
  score: z.number().int().min(1).max(5),
  tag_list: z.array(z.string().max(20)).max(30),
  content: z.string().max(2000),
  images: z.array(z.string().max(1000)).max(99),
  /** Unix seconds; now, where it is absent. */
  sign_time: moment.optional(),
})

export const mapCommentCalls = {
  'map.location.comment.Config getTag': call({ location_id: id }).answers<{ name: string }[]>(),
  'map.location.comment.Info addComment': call({ model: comment, key: sendKey }).answers<number>(),
  'map.location.comment.Info deleteComment': call({ id }).answers<boolean>(),
  'map.location.comment.Info editSignTime': call({ id, sign_time: moment }).answers<boolean>(),
  'map.location.comment.Like editData': call({ id, mode: toggle }).answers<0 | 1>(),

  /** The seasons in which people were there. */
  'map.location.comment.Info getTimeTag': call({ location_id: id }).answers<{ name: string, number: number }[]>(),
  'map.location.comment.Info getHotComment': call({ location_id: id }).answers<PlaceComment[]>(),
  /** Those of one season, with its name as the tag. */
  'map.location.comment.Info getAllComment': call({ page, location_id: id, tag: z.string().max(20).optional() }).answers<PlaceComment[]>(),
  'map.location.comment.Info myLocationComment': call({ location_id: id }).answers<PlaceComment[]>(),

  /** Where the user has been, the latest visit first. */
  'map.location.Collect getMyLogFinish': call({ page, search }).answers<CheckInRow[]>(),
}
