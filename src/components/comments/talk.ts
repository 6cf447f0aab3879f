import type { Reply } from '@contract/call'
import type { Comment, CommentThread } from '@contract/records/comment'

/** What somebody is writing. */
export interface Draft {
  content: string
  images: string[]
  /** The users named in it. */
  link_user: number[]
}

/** The comment that a reply goes below, and the reply there that it answers, if it is one. */
export interface Answered { pid: number, answer_id?: number }

/** The calls of one thing's comments. */
export interface Talk {
  /** What is talked about, by whatever address its page was opened. */
  about: string
  list: (page: number) => Promise<Reply<CommentThread[]>>
  replies: (pid: number) => Promise<Reply<Comment[]>>
  /** Sent again with its key, because an answer was lost, a comment stays one. */
  add: (draft: Draft, answered?: Answered, key?: string) => Promise<Reply<number>>
  /** Answers how many are gone: a comment takes its replies along. */
  remove: (id: number) => Promise<Reply<number>>
  likes: 'likePlanComment' | 'likePostComment'
}
