import type { PostModel } from '@contract/calls/square/posts'
import type { Database } from '../database'
import type { Sent } from '../overtaken'
import { and, eq, inArray, or } from 'drizzle-orm'
import { once } from '../once'
import { isOvertaken } from '../overtaken'
import { isFollowing } from '../people/friends'
import { tell } from '../people/notices'
import { reward } from '../people/tasks'
import { maySeeCard } from '../plans/rights'
import { toTripPlace } from '../plans/tripPlace'
import { plans } from '../schema/plan'
import { posts } from '../schema/post'
import { users } from '../schema/user'
import { isPostAuthor } from './rights'

/** A post that doesn't tell its address tells nothing of its place. */
function placeOf({ address, address_name, province_name, city_name, area_name, latitude, longitude }: PostModel) {
  if (address === undefined)
    return {}
  if (!address)
    return { address: '', addressName: '', province: '', city: '', district: '', latitude: null, longitude: null }
  return {
    address,
    addressName: address_name,
    province: province_name,
    city: city_name,
    district: area_name,
    latitude: latitude === '' ? null : latitude,
    longitude: longitude === '' ? null : longitude,
  }
}

/** Friends alone can be reminded; who was one when he was named stays. */
async function reminded(db: Database, me: number, ids: number[], before: number[]): Promise<number[]> {
  if (!ids.length)
    return []
  const isFriend = and(isFollowing(me, users.id), isFollowing(users.id, me))
  const rows = await db.select({ id: users.id }).from(users).where(and(inArray(users.id, ids), or(isFriend, inArray(users.id, before))))
  return [...new Set(ids)].filter(id => rows.some(row => row.id === id))
}

/** Whether the writer sees the cards of all these plans. */
export async function maySharePlans(db: Database, me: number, ids: number[]): Promise<boolean> {
  return !ids.length || await db.$count(plans, and(inArray(plans.id, ids), maySeeCard(me))) === ids.length
}

/** Whether a title, a text or a file of what was sent first is left in it. Where an answer was lost, the draft stays on the phone, and its writer may make another post of it. */
async function isStill(tx: Database, id: number, { title, content, images = [], video }: PostModel): Promise<boolean> {
  const [first] = await tx.select().from(posts).where(eq(posts.id, id))
  return !!first && (first.title === title || (!!content && first.content === content) || (!!video && first.video === video) || first.images.some(image => images.includes(image)))
}

/** Stores a new post, which is whole, and tells whom it names. Sent again, changed, it is that post; after that was deleted, or where nothing of it is left, a new one. */
export async function savePost(db: Database, me: number, model: PostModel, key?: string): Promise<number | undefined> {
  return once<number | undefined>(db, { userId: me, kind: 'post', key, content: model }, tx => write(tx, me, model), async (tx, id) =>
    (await isStill(tx, id, model) ? await write(tx, me, { ...model, id }) : undefined) ?? write(tx, me, model))
}

/** What its author has changed. "overtaken" where the same was changed elsewhere since. */
export function changePost(db: Database, me: number, model: PostModel, sent: Sent<PostModel>): Promise<number | undefined | 'overtaken'> {
  return db.transaction(async (tx) => {
    const [stored] = await tx.select().from(posts).where(and(eq(posts.id, model.id), isPostAuthor(me))).for('update')
    const { title, content, images, video, videoImage: video_image, tags: tag_list } = stored ?? {}
    const isLate = stored && await isOvertaken<Partial<PostModel>>(tx, me, sent, model, { title, content, images, video, video_image, tag_list, ...toTripPlace(stored) })
    return isLate ? 'overtaken' : write(tx, me, model)
  })
}

async function write(tx: Database, me: number, model: PostModel): Promise<number | undefined> {
  const { id, type } = model
  const isOwn = and(eq(posts.id, id), eq(posts.type, type), isPostAuthor(me))
  const [before] = id > 0 ? await tx.select().from(posts).where(isOwn).for('update') : []
  if (id > 0 && !before)
    return undefined

  const named = before?.mentions ?? []
  const mentions = model.link_user && await reminded(tx, me, model.link_user, named)
  const row = {
    userId: me,
    type,
    title: model.title,
    content: model.content,
    images: model.images,
    imageSize: !model.images || before?.images[0] === model.images[0] ? before?.imageSize : null,
    video: model.video,
    videoImage: model.video_image,
    tags: model.tag_list?.filter(Boolean),
    planIds: model.link_plan_ids,
    mentions,
    ...placeOf(model),
  }
  const [post] = before ? await tx.update(posts).set(row).where(isOwn).returning() : await tx.insert(posts).values(row as typeof posts.$inferInsert).returning()
  for (const to of (mentions ?? []).filter(user => !named.includes(user)))
    await tell(tx, { to, from: me, group: 'comment_square', title: '提醒你看这篇笔记', data: { square_id: post!.id } })
  if (!before)
    await reward(tx, me, 'post')
  return post!.id
}

/** Takes an own post away with all that was said about it; false when there is none. */
export async function removePost(db: Database, me: number, postId: number): Promise<boolean> {
  const removed = await db.delete(posts).where(and(eq(posts.id, postId), isPostAuthor(me))).returning({ id: posts.id })
  return removed.length > 0
}
