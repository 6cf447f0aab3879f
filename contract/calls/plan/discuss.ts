import type { Comment, CommentThread } from '../../records/comment'
import { z } from 'zod'
import { call, id, page, toggle } from '../../call'

const model = z.object({
  plan_id: id,
  /** "plan": a comment on the plan, whose id stands in `pid`; "comment": a reply below the comment `pid`. */
  group: z.enum(['plan', 'comment']),
  pid: id,
  /** The reply that is answered, where it isn't the comment itself. */
  answer_id: id.optional(),
  content: z.string().trim().min(1, '请填写内容').max(990),
  images: z.array(z.string().max(1000)).max(1),
  link_user: z.array(id).max(100),
})

/** What readers of a plan say about it. */
export const planDiscussCalls = {
  'plan/Discuss getPlanComment': call({ page, plan_id: id }).answers<CommentThread[]>(),
  'plan/Discuss getCommentAll': call({ pid: id }).answers<Comment[]>(),
  'plan/Discuss addData': call({ model }).answers<number>(),
  /** Answers how many are gone: a comment takes its replies along. */
  'plan/Discuss deleteData': call({ id }).answers<number>(),
  'plan/Like like': call({ pid: id, group: z.literal('comment'), type: toggle }).answers<0 | 1>(),
}
