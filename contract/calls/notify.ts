import type { Notice } from '../records/notice'
import { z } from 'zod'
import { call, page, search } from '../call'

export const notifyCalls = {
  /** How many notices the reader hasn't seen. */
  'notify/Log getNotMsg': call({}).answers<number>(),
  /** All notices, or those of some groups. */
  'notify/Log getList': call({ page, search, group: z.array(z.string().max(40)).max(20).optional() }).answers<Notice[]>(),
  /** All notices have been seen. */
  'notify/Log seeMsg': call({}).answers<boolean>(),
}
