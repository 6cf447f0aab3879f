import type { Database } from '../database'
import { and, countDistinct, eq, sql } from 'drizzle-orm'
import { materials } from '../schema/material'
import { checkIns, placeCollects, places } from '../schema/place'
import { plans } from '../schema/plan'
import { posts } from '../schema/post'
import { follows } from '../schema/user'
import { isFollowing } from './friends'

/** What a user has done so far, in figures. */
export async function countDeeds(db: Database, userId: number) {
  const [[planned], [posted], [cities], visits, friends, wishes, dishes] = await Promise.all([
    db.select({ count: sql<number>`count(*)::int`, likes: sql<number>`coalesce(sum(${plans.likeNumber}), 0)::int` }).from(plans).where(eq(plans.userId, userId)),
    db.select({ count: sql<number>`count(*)::int`, likes: sql<number>`coalesce(sum(${posts.likeNumber}), 0)::int`, pictures: sql<number>`coalesce(sum(cardinality(${posts.images})), 0)::int` }).from(posts).where(eq(posts.userId, userId)),
    db.select({ count: countDistinct(places.city) }).from(checkIns).innerJoin(places, eq(places.id, checkIns.placeId)).where(eq(checkIns.userId, userId)),
    db.$count(checkIns, eq(checkIns.userId, userId)),
    db.$count(follows, and(eq(follows.userId, userId), isFollowing(follows.toUserId, userId))),
    db.$count(placeCollects, eq(placeCollects.userId, userId)),
    db.$count(materials, and(eq(materials.userId, userId), eq(materials.type, 'delicacy'))),
  ])
  return {
    plans: planned!.count,
    posts: posted!.count,
    pictures: posted!.pictures,
    likes: planned!.likes + posted!.likes,
    cities: cities!.count,
    visits,
    friends,
    wishes,
    dishes,
  }
}

export type Deeds = Awaited<ReturnType<typeof countDeeds>>
