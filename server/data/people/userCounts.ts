/*
 * Gathers the numbers shown with a user: his plans, diary entries and posts, the likes and
 * collects his posts got, and his follows. `countForUser` runs its four queries side by side, and
 * the plans there include copies, which `countWrittenPlans` leaves out.
 */
import type { UserCounts } from '@contract/records/user'
import type { Database } from '../database'
import { and, eq, isNull, sql } from 'drizzle-orm'
import { isAuthor } from '../plans/rights'
import { diaryPosts } from '../schema/diary'
import { plans } from '../schema/plan'
import { posts } from '../schema/post'
import { follows, users } from '../schema/user'
import { isFollowing } from './friends'

/** Plans that a user wrote himself; copies are somebody else's work. */
export async function countWrittenPlans(db: Database, userId: number): Promise<number> {
  return db.$count(plans, and(isAuthor(userId), isNull(plans.writerPlanId)))
}

export async function countForUser(db: Database, userId: number): Promise<UserCounts> {
  // A sum over no rows is null, so `coalesce` makes it 0 for somebody without posts. Friends are
  // those he follows who follow him back.
  const [plan_count, log_count, [posted], [social]] = await Promise.all([
    db.$count(plans, isAuthor(userId)),
    db.$count(diaryPosts, eq(diaryPosts.userId, userId)),
    db.select({
      square_count: sql<number>`count(*)::int`,
      square_get_like_number: sql<number>`coalesce(sum(${posts.likeNumber}), 0)::int`,
      square_get_collect_number: sql<number>`coalesce(sum(${posts.collectNumber}), 0)::int`,
    }).from(posts).where(eq(posts.userId, userId)),
    db.select({
      follow_user_count: db.$count(follows, eq(follows.userId, userId)),
      to_follow_user_count: db.$count(follows, eq(follows.toUserId, userId)),
      friend: db.$count(follows, and(eq(follows.userId, userId), isFollowing(follows.toUserId, userId))),
    }).from(users).where(eq(users.id, userId)),
  ])
  // The sums give one row even without posts. The follow counts hang on the user's own row, so
  // they are there only for an id that exists.
  return { plan_count, log_count, ...posted!, ...social! }
}
