/*
 * Declares the calls that set a like or collection and those that list them, from the reader's
 * side and from the post's.
 */
import type { PostFan, PostLogRow } from '../../records/post'
import { z } from 'zod'
import { call, id, page, toggle } from '../../call'
import { feed } from './query'

/**
 * The reader's logs take the shared feed filters; the lists of fans take a page and the post's
 * `id`.
 */
export const squareMarkCalls = {
  'square/Like like': call({ pid: id, group: z.enum(['square', 'comment']), type: toggle }).answers<0 | 1>(),
  'square/Like getLog': call(feed).answers<PostLogRow[]>(),
  'square/Collect edit': call({ square_id: id, type: toggle }).answers<0 | 1>(),
  'square/Collect getLog': call(feed).answers<PostLogRow[]>(),

  // Who liked or collected a post, for its author.
  'square/Like getLikeList': call({ page, id }).answers<PostFan[]>(),
  'square/Collect geCollectList': call({ page, id }).answers<PostFan[]>(),
}
