import type { PostCard } from '../../records/post'
import { call } from '../../call'
import { feed } from './query'

export const squarePostCalls = {
  'square/Publish getList': call(feed).answers<PostCard[]>(),
  'square/Publish getUserList': call(feed).answers<PostCard[]>(),
}
