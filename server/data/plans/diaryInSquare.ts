import type { DiaryPost, NewDiaryPost } from '@contract/calls/plan/diary'
import type { Database } from '../database'
import { nowhere } from '@contract/records/place'
import { isSame } from '@contract/records/plan'
import { POST_TITLE } from '@contract/records/post'
import { and, eq, sql } from 'drizzle-orm'
import { removePost, savePost } from '../posts/save'
import { diaryPosts } from '../schema/diary'
import { plans } from '../schema/plan'
import { posts } from '../schema/post'
import { toTripPlace } from './tripPlace'

const PICTURES = 9

type Told = Pick<DiaryPost, 'title' | 'content' | 'images' | keyof typeof nowhere>

/** The name of a private plan is for its travellers. */
const nameOf = { planName: sql<string>`case when ${plans.showStatus} = 'self' then '记录此刻' else ${plans.name} end` }

/** What the square tells of a diary's post: of its place nothing without an address. */
function toldOf({ title, content, images, province_name, city_name, area_name, address, address_name, latitude, longitude }: Told, planName: string) {
  return {
    title: (title.trim() || address_name || planName).slice(0, POST_TITLE),
    content,
    images: images.slice(0, PICTURES),
    place: address ? { province_name, city_name, area_name, address, address_name, latitude, longitude } : nowhere,
  }
}

/**
 * Shows a new post there, or takes it away again, as its writer has it now. The plan comes along if everybody may read it.
 * What he has deleted there stays so, and what stands there stays when the diary's post goes.
 */
export async function showInSquare(tx: Database, me: number, post: NewDiaryPost): Promise<void> {
  const isIt = eq(diaryPosts.id, post.id)
  const [stored] = await tx.select({ postId: diaryPosts.postId, ...nameOf, showStatus: plans.showStatus }).from(diaryPosts).innerJoin(plans, eq(plans.id, diaryPosts.planId)).where(isIt)
  const { postId, planName, showStatus } = stored!
  if (Boolean(post.to_square) === (postId !== null))
    return
  let shown: number | undefined
  if (postId !== null) {
    await removePost(tx, me, postId)
  }
  else {
    const { place, ...words } = toldOf(post, planName)
    const link_plan_ids = showStatus === 'all' ? [post.plan_id] : []
    shown = await savePost(tx, me, { id: -1, type: 'image', video: '', video_image: '', tag_list: [], link_user: [], link_plan_ids, ...words, ...place })
  }
  await tx.update(diaryPosts).set({ postId: shown ?? null }).where(isIt)
}

/** What is corrected in the diary is corrected there too, as far as it still says the same. */
export async function followInSquare(tx: Database, me: number, before: Told, now: Told & { id: number }): Promise<void> {
  const [shown] = await tx.select({ post: posts, ...nameOf })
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
