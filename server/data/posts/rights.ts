import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import { and, eq, sql } from 'drizzle-orm'
import { notBlocked } from '../people/friends'
import { posts } from '../schema/post'

/** What somebody can be allowed on a post, as a condition for queries. Everybody may read all of them. */
export type PostRight = (me: number | undefined) => SQL | undefined

export const isPostAuthor: PostRight = me => me === undefined ? sql`false` : eq(posts.userId, me)

/** The author and the reader have not blocked each other. */
export const isPostGuest: PostRight = me => notBlocked(me, posts.userId)

/** Whether there is such a post on which the reader has this right. */
export async function postAllowed(db: Database, postId: number, right: SQL | undefined): Promise<boolean> {
  return await db.$count(posts, and(eq(posts.id, postId), right)) > 0
}
