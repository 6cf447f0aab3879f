import type { Database } from '../database'
import { and, eq, sql } from 'drizzle-orm'
import { notices } from '../schema/notice'
import { isBlockedBetween } from './friends'

export const noticeTitles = {
  like_square: '赞了你的分享',
  collect_square: '收藏了你的分享',
  comment_square: '评论了你的分享',
  comment_square_comment: '回复了你的评论',
  comment_plan: '评论了你的计划',
  comment_plan_comment: '回复了你的评论',
  like_comment_square: '赞了你的评论',
  like_comment_plan: '赞了你的评论',
  like_plan: '赞了你的计划',
  collect_plan: '收藏了你的计划',
  follow_you: '关注了你',
}

export interface Notice {
  to: number
  from: number
  group: keyof typeof noticeTitles
  /** Where the group's own doesn't fit. */
  title?: string
  /** What it is about, in words. */
  note?: string
  /** What a tap opens and which picture stands beside it. */
  data?: { square_id?: number, plan_id?: number, images?: string[], video_image?: string, image?: string }
  /** The comment that it tells of. */
  comment?: number
}

/** Tells a user what somebody else did with his things, once; nobody hears of himself or of whom he blocked. */
export async function tell(db: Database, { to, from, group, title = noticeTitles[group], note = '', data = {}, comment }: Notice): Promise<void> {
  if (to === from || await isBlockedBetween(db, to, from))
    return
  await untell(db, { to, from, group, data, comment })
  await db.insert(notices).values({ userId: to, fromUserId: from, group, title, note, data: JSON.stringify(data), commentId: comment })
}

/** A like that was taken back leaves no notice behind. */
export async function untell(db: Database, { to, from, group, data = {}, comment }: Notice): Promise<void> {
  const sameThing = (['square_id', 'plan_id'] as const).map(key => sql`${notices.data}::json ->> ${key} is not distinct from ${data[key]?.toString() ?? null}`)
  await db.delete(notices).where(and(eq(notices.userId, to), eq(notices.fromUserId, from), eq(notices.group, group), comment ? eq(notices.commentId, comment) : undefined, ...sameThing))
}
