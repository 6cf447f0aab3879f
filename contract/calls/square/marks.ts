import type { PostLogRow } from '../../records/post'
import { z } from 'zod'
import { call, id, toggle } from '../../call'
import { feed } from './query'

export const squareMarkCalls = {
  'square/Like like': call({ pid: id, group: z.enum(['square', 'comment']), type: toggle }).answers<0 | 1>(),
  'square/Like getLog': call(feed).answers<PostLogRow[]>(),
  'square/Collect edit': call({ square_id: id, type: toggle }).answers<0 | 1>(),
  'square/Collect getLog': call(feed).answers<PostLogRow[]>(),
}
