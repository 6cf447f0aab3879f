import type { UserCounts } from '@contract/records/user'
import type { Database } from '../database'
import { and, eq, isNull, or, sql } from 'drizzle-orm'
import { diaryPosts } from '../schema/diary'
import { plans } from '../schema/plan'
import { posts } from '../schema/post'
import { follows } from '../schema/user'
import { isFollowing } from './friends'

/** Plans that a user wrote himself; copies are somebody else's work. */
export async function countWrittenPlans(db: Database, userId: number): Promise<number> {
  return db.$count(plans, and(eq(plans.userId, userId), isNull(plans.writerPlanId)))
}

export async function countForUser(db: Database, userId: number): Promise<UserCounts> {
  const [plan_count, log_count, [posted], [social]] = await Promise.all([
    db.$count(plans, eq(plans.userId, userId)),
    db.$count(diaryPosts, eq(diaryPosts.userId, userId)),
    db.select({
      square_count: sql<number>`count(*)::int`,
      square_get_like_number: sql<number>`coalesce(sum(${posts.likeNumber}), 0)::int`,
      square_get_collect_number: sql<number>`coalesce(sum(${posts.collectNumber}), 0)::int`,
    }).from(posts).where(eq(posts.userId, userId)),
    db.select({
      follow_user_count: sql<number>`count(*) filter (where ${follows.userId} = ${userId})::int`,
      to_follow_user_count: sql<number>`count(*) filter (where ${follows.toUserId} = ${userId})::int`,
      friend: sql<number>`count(*) filter (where ${follows.userId} = ${userId} and ${isFollowing(follows.toUserId, userId)})::int`,
    }).from(follows).where(or(eq(follows.userId, userId), eq(follows.toUserId, userId))),
  ])
  return { plan_count, log_count, ...posted!, ...social! }
}
