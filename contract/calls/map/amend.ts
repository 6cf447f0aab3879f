import type { Introduction } from '../../records/place'
import { z } from 'zod'
import { call, id, page, sendKey } from '../../call'

const introduction = z.object({
  location_id: id,
  /** HTML. */
  content: z.string().max(60_000),
  /** Empty for a new one. */
  id: z.union([z.literal(''), id]),
})

/** What users write about places. The latest text is the one that a place's page shows. */
export const mapAmendCalls = {
  'map.location.Amend editData': call({ model: introduction, key: sendKey }).answers<number>(),
  'map.location.Amend getLogInfo': call({ id }).answers<Introduction>(),
  'map.location.Amend getLocationLog': call({ page, location_id: id }).answers<Introduction[]>(),
  'map.location.Amend getMyLog': call({ page, location_id: id }).answers<Introduction[]>(),
  'map.location.Amend remove': call({ id }).answers<boolean>(),
  /** Has an introduction written where there is none. */
  'map.location.Ai getAiLocationContent': call({ location_id: id }).answers<boolean>(),
}
