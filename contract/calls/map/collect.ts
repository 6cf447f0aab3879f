import type { CheckInSummary, WishedPlace } from '../../records/place'
import { z } from 'zod'
import { call, id, page, search, text, toggle } from '../../call'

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

export const mapCollectCalls = {
  'map.location.Collect getMyLog': call({ page, search }).answers<WishedPlace[]>(),
  /** Those where the user hasn't been yet. */
  'map.location.Collect getMyLogNoFinish': call({ page, search }).answers<WishedPlace[]>(),
  'map.location.Collect getInfo': call({}).answers<CheckInSummary>(),
  'map.location.Collect editData': call({ id, mode: toggle }).answers<0 | 1>(),
  /** The same entries in the same order, each telling whether the reader has been there. */
  'map.location.Collect userIsCommentList': call({ location_list: z.array(mention).max(2000) }).answers<(z.output<typeof mention> & { is_comment: boolean })[]>(),
}
