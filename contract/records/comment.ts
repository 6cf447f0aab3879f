import type { Person } from './user'
/** What somebody says about a plan or a post, or in answer to another comment. */
export interface Comment {
  id: number
  user_id: number
  userInfo: Person
  content: string
  images: string[]
  /** The users named in it. */
  link_user_list: { id: number, nickname: string }[]
  wordTime: string
  like_number: number
  is_like: boolean
}

/** A comment with the first replies below it. */
export interface CommentThread extends Comment {
  comment: {
    list: Comment[]
    /** How many replies there are. */
    allNumber: number
  }
}
