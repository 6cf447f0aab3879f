import type { Author } from './user'

/** A post of the square as every list shows it. */
export interface PostCard {
  id: number
  type: 'image' | 'video'
  title: string
  images: string[]
  video_image: string
  address_name: string
  timeStr: string
  user_id: number
  userInfo: Author
  is_like: 0 | 1
  like_number: number
  is_collect: 0 | 1
  collect_number: number
  comment_count: number
}

/** A post in the friends feed, with what was said last. */
export interface FriendPost extends PostCard {
  comment_list: { userInfo: { nickname: string }, content: string }[]
}

/** An entry of the liked or collected posts; empty once the post is gone. */
export interface PostLogRow { data?: PostCard }
