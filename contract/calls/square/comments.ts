import type { Comment, CommentThread } from '../../records/comment'
import { z } from 'zod'
import { call, id, page, sendKey } from '../../call'
import { commentFields } from '../../commentFields'

const model = z.object({ square_id: id, group: z.enum(['square', 'comment']), ...commentFields })

/** What people say about a post. */
export const squareCommentCalls = {
  'square/Comment getSquareComment': call({ page, square_id: id }).answers<CommentThread[]>(),
  'square/Comment getCommentAll': call({ pid: id }).answers<Comment[]>(),
  'square/Comment addData': call({ model, key: sendKey }).answers<number>(),
  /** Answers how many are gone: a comment takes its replies along. */
  'square/Comment deleteData': call({ id }).answers<number>(),
}
