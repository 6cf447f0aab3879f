import type { Person } from './user'

/** What a user said to the people behind the app. */
export interface Feedback {
  id: number
  /** The name of its type. */
  group: string
  content: string
  images: string[]
  userInfo: Person
  timeStr: string
  is_accept: 'yes' | 'no'
  /** How far an accepted one is. */
  status: '' | 'pending' | 'ing' | 'over'
  comment_count: number
  like_number: number
  is_like: boolean
  /** The first who agreed. */
  like_user: { avatar: string }[]
  /** Whether somebody still follows it up. */
  admin_is_comment: 'yes' | 'no'
}

export interface FeedbackComment {
  id: number
  userInfo: Person
  content: string
  images: string[]
  /** The comment that it answers; without content it answers none. */
  linkComment: { content: string, userInfo: { nickname: string } }
  timeStr: string
  like_number: number
  is_like: boolean
}
