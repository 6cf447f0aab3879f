import type { PlanCardRecord } from './plan'
import type { Author, UserRow } from './user'

/** So many letters has the title of a post at most, in the square and in a trip's diary. */
export const POST_TITLE = 30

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

/** A post on its own page, and as its author changes it. */
export interface PostRecord extends Omit<PostCard, 'userInfo'> {
  userInfo: Author & { is_follow: boolean }
  /** Of the first picture, in its own pixels; null where it can't be told. */
  image_size: { width: number, height: number } | null
  video: string
  content: string
  tag_list: string[]
  /** Those of the linked plans that the reader may see. */
  plan_list: PlanCardRecord[]
  link_plan_ids: number[]
  /** The users whom it names. */
  link_user_list: { id: number, nickname: string }[]
  link_user: number[]
  /** Where it was written; all of it is empty for a post without a place. */
  address: string
  province_name: string
  city_name: string
  area_name: string
  latitude: string
  longitude: string
}

export const noPlace = { address: '', address_name: '', province_name: '', city_name: '', area_name: '', latitude: '', longitude: '' }

/** What its writer makes of a post; -1 stands for a new one. */
export interface PostDraft extends Pick<PostRecord, 'id' | 'type' | 'title' | 'content' | 'images' | 'video' | 'video_image' | 'link_plan_ids' | 'tag_list' | 'link_user' | 'address' | 'province_name' | 'city_name' | 'area_name' | 'latitude' | 'longitude'> {
  address_name?: string
}

export function blankPost(type: PostDraft['type']): PostDraft {
  return {
    id: -1,
    type,
    title: '',
    content: '',
    images: [],
    video: '',
    video_image: '',
    link_plan_ids: [],
    tag_list: [],
    link_user: [],
    ...noPlace,
  }
}

/** Somebody who liked or collected a post. */
export interface PostFan { user_id: number, userInfo: UserRow }

/** A post in the friends feed, with what was said last. */
export interface FriendPost extends PostCard {
  comment_list: { userInfo: { nickname: string }, content: string }[]
}

/** An entry of the liked or collected posts; empty once the post is gone. */
export interface PostLogRow {
  data?: PostCard & { /** The beginning of its text. */ note: string, /** Linked plans. */ plan_count: number }
}
