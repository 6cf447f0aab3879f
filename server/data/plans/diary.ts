import type { DiaryPost } from '@contract/calls/plan/diary'
import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import { and, count, desc, eq, inArray, or } from 'drizzle-orm'
import { isFollowing } from '../people/friends'
import { diaryPosts } from '../schema/diary'
import { plans } from '../schema/plan'
import { users } from '../schema/user'
import { timeText } from '../timeText'
import { isMember, mayRead } from './rights'

const PAGE = 20

/** Who may read what the travellers of a plan wrote: its members, and whom the author lets. */
function mayReadDiary(me: number | undefined): SQL | undefined {
  return and(mayRead(me), or(
    eq(plans.commentShowAuth, 'all'),
    isMember(me),
    and(eq(plans.commentShowAuth, 'follow'), isFollowing(me, plans.userId)),
    and(eq(plans.commentShowAuth, 'friend'), isFollowing(me, plans.userId), me === undefined ? undefined : isFollowing(plans.userId, me)),
  ))
}

/** The newest moments first. */
export async function listDiary(db: Database, planId: number, me: number | undefined, page = 1): Promise<DiaryPost[]> {
  const rows = await db.select({ post: diaryPosts, author: { id: users.id, avatar: users.avatar, nickname: users.nickname } })
    .from(diaryPosts)
    .innerJoin(plans, eq(plans.id, diaryPosts.planId))
    .innerJoin(users, eq(users.id, diaryPosts.userId))
    .where(and(eq(diaryPosts.planId, planId), mayReadDiary(me)))
    .orderBy(desc(diaryPosts.happenedAt), desc(diaryPosts.id))
    .limit(PAGE)
    .offset((page - 1) * PAGE)
  return rows.map(({ post, author }) => ({
    id: post.id,
    plan_id: post.planId,
    user_id: post.userId,
    userInfo: author,
    title: post.title,
    content: post.content,
    images: post.images,
    province_name: post.province,
    city_name: post.city,
    area_name: post.district,
    address: post.address,
    address_name: post.addressName,
    latitude: post.latitude ?? '',
    longitude: post.longitude ?? '',
    user_ing_time: Math.floor(post.happenedAt.getTime() / 1000),
    ingWordTime: timeText(post.happenedAt),
  }))
}

/** How many posts each of these plans shows the reader; plans without any are missing. */
export async function countDiaries(db: Database, planIds: number[], me: number | undefined): Promise<Map<number, number>> {
  const rows = await db.select({ id: diaryPosts.planId, posts: count() })
    .from(diaryPosts)
    .innerJoin(plans, eq(plans.id, diaryPosts.planId))
    .where(and(inArray(diaryPosts.planId, planIds), mayReadDiary(me)))
    .groupBy(diaryPosts.planId)
  return new Map(rows.map(({ id, posts }) => [id, posts]))
}
