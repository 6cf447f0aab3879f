import type { Placeholder, SQL } from 'drizzle-orm'
import type { Database } from '../database'
import { and, eq, isNull, or, sql } from 'drizzle-orm'
import { notBlocked } from '../people/friends'
import { posts } from '../schema/post'

/** What somebody can be allowed on a post, as a condition for queries. */
export type PostRight = (me: number | undefined) => SQL | undefined

export const isPostAuthor: PostRight = me => me === undefined ? sql`false` : eq(posts.userId, me)

/** Everybody reads all posts, but one that was taken down is there for its author alone. */
export const isPostReader = (me: number | Placeholder | undefined) => or(isNull(posts.hiddenAt), me === undefined ? undefined : eq(posts.userId, me))

/** Who may have a say: a reader, when he and the author have not blocked each other. */
export const isPostGuest = (me: number | Placeholder | undefined) => and(isPostReader(me), notBlocked(me, posts.userId))

/** Whether there is such a post on which the reader has this right. */
export async function postAllowed(db: Database, postId: number, right: SQL | undefined): Promise<boolean> {
  return await db.$count(posts, and(eq(posts.id, postId), right)) > 0
}
