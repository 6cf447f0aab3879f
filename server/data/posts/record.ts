/*
 * Puts together the page of a single post, lists the people who marked it and counts its views.
 * readPost first loads card and row side by side, then uses the row to fetch linked plans, named
 * users and the picture's size. That size is measured only when none is stored, and written back
 * for later readers. The right to read comes from readCards alone.
 */
import type { PostFan, PostRecord } from '@contract/records/post'
import type { Database } from '../database'
import { and, eq, inArray, sql } from 'drizzle-orm'
import { idsOf } from '../lists'
import { isFollowing, notBlocked } from '../people/friends'
import { readRows } from '../people/social'
import { listCards } from '../plans/cards'
import { plans } from '../schema/plan'
import { postMarks, posts } from '../schema/post'
import { users } from '../schema/user'
import { soon } from '../soon'
import { readCards } from './posts'

const FANS = 20

type Measure = (address: string) => Promise<PostRecord['image_size'] | undefined>

/** A post with everything that its page shows, unless author or reader has blocked the other; a picture is measured once. */
export async function readPost(db: Database, me: number | undefined, postId: number, measure: Measure): Promise<PostRecord | undefined> {
  // The second query checks no right; it is the missing card that keeps a closed post from being
  // returned.
  const [[card], [row]] = await Promise.all([
    readCards(db, me, [postId]),
    db.select({ post: posts, follows: isFollowing(me, posts.userId) }).from(posts).where(eq(posts.id, postId)),
  ])
  if (!card || !row)
    return undefined
  const { post, follows } = row
  // Posts without plans or mentions skip these queries. Named users are left out where a block
  // stands between them and the author, whoever is reading.
  const [linked, named, size] = await Promise.all([
    post.planIds.length ? listCards(db, me, { where: inArray(plans.id, post.planIds) }) : [],
    post.mentions.length ? db.select({ id: users.id, nickname: users.nickname }).from(users).where(and(inArray(users.id, post.mentions), notBlocked(post.userId, users.id))) : [],
    post.imageSize ?? measureFirst(db, post, measure),
  ])
  // The ids of plans and users come from what was found, not from the stored arrays, so they match
  // the lists beside them. Later keys replace those of the card, so the spread must stay first.
  return {
    ...card,
    // As it was chosen, for whoever changes the post.
    video_image: post.videoImage,
    userInfo: { ...card.userInfo, is_follow: follows },
    image_size: size && { width: size[0]!, height: size[1]! },
    video: post.video,
    content: post.content,
    tag_list: post.tags,
    plan_list: linked,
    link_plan_ids: linked.map(({ id }) => id),
    link_user_list: named,
    link_user: named.map(({ id }) => id),
    address: post.address,
    province_name: post.province,
    city_name: post.city,
    area_name: post.district,
    latitude: post.latitude?.toString() ?? '',
    longitude: post.longitude?.toString() ?? '',
  }
}

async function measureFirst(db: Database, { id, images }: typeof posts.$inferSelect, measure: Measure): Promise<number[] | null> {
  // Without a picture, or when measuring gives nothing, null is returned and nothing stored, so
  // the next reader tries again.
  const size = images[0] && await measure(images[0])
  if (!size)
    return null
  // Width first: readPost takes the two apart by position.
  const imageSize = [size.width, size.height]
  // Matching the pictures keeps an old size off a post whose pictures were changed during the
  // measuring; this reader still gets the size of the picture he loaded.
  await db.update(posts).set({ imageSize }).where(and(eq(posts.id, id), eq(posts.images, images)))
  return imageSize
}

/** Who liked or collected a post, the latest first. */
export async function listFans(db: Database, me: number, postId: number, kind: typeof postMarks.$inferSelect['kind'], page?: number): Promise<PostFan[]> {
  // Here the ids are those of users, ordered by when they marked the post; readRows turns them
  // into what the list shows.
  const ids = await idsOf(db, postMarks.userId, { where: and(eq(postMarks.postId, postId), eq(postMarks.kind, kind)), order: [postMarks.at], page, size: FANS })
  return (await readRows(db, me, ids)).map(userInfo => ({ user_id: userInfo.id, userInfo }))
}

/**
 * Goes by id alone and adds in SQL, so simultaneous views aren't lost; whether the reader may see
 * the post is for the caller to settle.
 */
export async function countView(db: Database, postId: number): Promise<void> {
  await db.update(posts).set({ viewNumber: sql`${posts.viewNumber} + 1` }).where(eq(posts.id, postId)).returning({ id: posts.id, ...soon(db) })
}
