/*
 * Declares the calls of the square: banners, lists of posts, likes and collections. Most lists
 * share one set of filters, so a change to it reaches them all; the list of followed authors'
 * posts takes just a page and a search.
 */
import type { FriendPost, PostCard, PostLogRow } from '../records/post'
import { z } from 'zod'
import { call, id, page, search, text, toggle } from '../call'

/**
 * `user_id` may be left out, be an empty string or be an id, so a form's blank field passes as it
 * is.
 */
const feed = { page, search, tag: text.optional(), user_id: z.union([z.literal(''), id]).optional(), is_search: toggle.optional() }

export interface Banner { image: string, jump_type: 'mini' | 'path', appid: string, path: string }

/**
 * A like needs `group` beside `pid`, because the same number can be a post's id or a comment's.
 */
export const squareCalls = {
  'square/Swiper getList': call({}).answers<Banner[]>(),

  'square/Topic getRecommend': call(feed).answers<PostCard[]>(),
  'square/Topic search': call(feed).answers<PostCard[]>(),
  /** Posts of everybody whom the reader follows. */
  'square/Topic getMyFriendList': call({ page, search }).answers<FriendPost[]>(),
  /** How many of them are new since the last visit. */
  'square/Friend getNoSee': call({}).answers<number>(),
  'square/Friend seeTime': call({}).answers<boolean>(),

  'square/Publish getList': call(feed).answers<PostCard[]>(),
  'square/Publish getUserList': call(feed).answers<PostCard[]>(),

  'square/Like like': call({ pid: id, group: z.enum(['square', 'comment']), type: toggle }).answers<0 | 1>(),
  'square/Like getLog': call(feed).answers<PostLogRow[]>(),
  'square/Collect edit': call({ square_id: id, type: toggle }).answers<0 | 1>(),
  'square/Collect getLog': call(feed).answers<PostLogRow[]>(),
}
