import type { squarePostCalls } from '@contract/calls/square/posts'
import type { Handlers } from '../handler'
import { postsOf } from '../../data/posts/posts'
import { ok } from '../handler'

export const squarePostHandlers: Handlers<typeof squarePostCalls> = {
  'square/Publish getList': async ({ db, me }, query) => ok(me ? await postsOf(db, me.id, me.id, query) : []),
  'square/Publish getUserList': async ({ db, me }, { user_id, ...query }) => ok(user_id ? await postsOf(db, me?.id, user_id, query) : []),
}
