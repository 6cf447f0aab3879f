import type { FriendPost, PostCard } from '../../records/post'
import { call, page, search } from '../../call'
import { feed } from './query'

export interface Banner { image: string, /** What the picture says. */ name: string, jump_type: 'mini' | 'path', appid: string, path: string }

export const squareFeedCalls = {
  'square/Swiper getList': call({}).answers<Banner[]>(),

  'square/Topic getRecommend': call(feed).answers<PostCard[]>(),
  'square/Topic search': call(feed).answers<PostCard[]>(),
  /** Posts that name the reader. */
  'square/Topic getTipMe': call(feed).answers<PostCard[]>(),
  /** Posts of everybody whom the reader follows. */
  'square/Topic getMyFriendList': call({ page, search }).answers<FriendPost[]>(),
  /** How many of them are new since the last visit. */
  'square/Friend getNoSee': call({}).answers<number>(),
  'square/Friend seeTime': call({}).answers<boolean>(),
}
