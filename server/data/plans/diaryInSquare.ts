import type { DiaryPost, NewDiaryPost } from '@contract/calls/plan/diary'
import type { Database } from '../database'
import { nowhere } from '@contract/records/place'
import { isSame } from '@contract/records/plan'
import { POST_TITLE } from '@contract/records/post'
import { and, eq } from 'drizzle-orm'
import { once } from '../once'
import { removePost, savePost } from '../posts/save'
import { diaryPosts } from '../schema/diary'
import { plans } from '../schema/plan'
import { posts } from '../schema/post'
import { toTripPlace } from './tripPlace'

const PICTURES = 9

type Told = Pick<DiaryPost, 'title' | 'content' | 'images' | keyof typeof nowhere>

/** What the square tells of a diary's post: of its place nothing without an address. */
function toldOf({ title, content, images, province_name, city_name, area_name, address, address_name, latitude, longitude }: Told, planName: string) {
  return {
    title: (title.trim() || address_name || planName).slice(0, POST_TITLE),
    content,
    images: images.slice(0, PICTURES),
    place: address ? { province_name, city_name, area_name, address, address_name, latitude, longitude } : nowhere,
  }
}

/** It stays there when the diary's post goes. The plan comes along if everybody may read it. Sent again, it changes what stands there. */
export async function showInSquare(tx: Database, me: number, post: NewDiaryPost, key?: string): Promise<void> {
  const [plan] = await tx.select({ name: plans.name, showStatus: plans.showStatus }).from(plans).where(eq(plans.id, post.plan_id))
  const { place, ...words } = toldOf(post, plan!.name)
  const link_plan_ids = plan!.showStatus === 'all' ? [post.plan_id] : []
  const postId = await savePost(tx, me, { id: -1, type: 'image', video: '', video_image: '', tag_list: [], link_user: [], link_plan_ids, ...words, ...place }, key)
  await tx.update(diaryPosts).set({ postId }).where(eq(diaryPosts.id, post.id))
}

/** Takes away what was sent there under this key. */
export async function hideFromSquare(tx: Database, me: number, key?: string): Promise<void> {
  await once<number | undefined>(tx, { userId: me, kind: 'post', key, content: null }, async () => undefined, async (tx, id) => {
    await removePost(tx, me, id)
    return id
  })
}

/** What is corrected in the diary is corrected there too, as far as it still says the same. */
export async function followInSquare(tx: Database, me: number, before: Told, now: Told & { id: number }): Promise<void> {
  const [shown] = await tx.select({ post: posts, planName: plans.name })
    .from(diaryPosts)
    .innerJoin(plans, eq(plans.id, diaryPosts.planId))
    .innerJoin(posts, and(eq(posts.id, diaryPosts.postId), eq(posts.userId, me)))
    .where(eq(diaryPosts.id, now.id))
  if (!shown)
    return
  const { id, type, title, content, images, video, videoImage: video_image, tags: tag_list, mentions: link_user, planIds: link_plan_ids } = shown.post
  const stands = { title, content, images, place: toTripPlace(shown.post) }
  const [old, corrected] = [toldOf(before, shown.planName), toldOf(now, shown.planName)]
  const changed = (Object.keys(stands) as (keyof typeof stands)[]).filter(part => isSame(stands[part], old[part]) && !isSame(old[part], corrected[part]))
  if (!changed.length)
    return
  const { place, ...words } = { ...stands, ...Object.fromEntries(changed.map(part => [part, corrected[part]])) }
  await savePost(tx, me, { id, type, video, video_image, tag_list, link_user, link_plan_ids, ...words, ...place })
}
