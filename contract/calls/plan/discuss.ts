import type { Comment, CommentThread } from '../../records/comment'
import { z } from 'zod'
import { call, id, page, sendKey, toggle } from '../../call'
import { commentFields } from '../../commentFields'

const model = z.object({ plan_id: id, group: z.enum(['plan', 'comment']), ...commentFields })

/** What readers of a plan say about it. */
export const planDiscussCalls = {
  'plan/Discuss getPlanComment': call({ page, plan_id: id }).answers<CommentThread[]>(),
  'plan/Discuss getCommentAll': call({ pid: id }).answers<Comment[]>(),
  'plan/Discuss addData': call({ model, key: sendKey }).answers<number>(),
  /** Answers how many are gone: a comment takes its replies along. */
  'plan/Discuss deleteData': call({ id }).answers<number>(),
  'plan/Like like': call({ pid: id, group: z.literal('comment'), type: toggle }).answers<0 | 1>(),
}
