import { z } from 'zod'
import { call, id, number } from '../../call'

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

export const mapCommentCalls = {
  'map.location.comment.Config getTag': call({ location_id: id }).answers<{ name: string }[]>(),
  'map.location.comment.Info addComment': call({ model: comment }).answers<number>(),
}
