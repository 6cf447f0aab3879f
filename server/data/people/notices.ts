import type { Database } from '../database'
import { and, eq, sql } from 'drizzle-orm'
import { notices } from '../schema/user'
import { isBlockedBetween } from './friends'

export const noticeTitles = {
  like_square: '赞了你的分享',
  collect_square: '收藏了你的分享',
  comment_square: '评论了你的分享',
  comment_square_comment: '回复了你的评论',
  like_comment_square: '赞了你的评论',
  like_plan: '赞了你的计划',
  collect_plan: '收藏了你的计划',
  follow_you: '关注了你',
}

export interface Notice {
  to: number
  from: number
  group: keyof typeof noticeTitles
  /** What it is about, in words. */
  note?: string
  /** What a tap opens and which picture stands beside it. */
  data?: { square_id?: number, plan_id?: number, images?: string[], video_image?: string, image?: string }
}

/** Tells a user what somebody else did with his things, once; nobody hears of himself or of whom he blocked. */
export async function tell(db: Database, { to, from, group, note = '', data = {} }: Notice): Promise<void> {
  if (to === from || await isBlockedBetween(db, to, from))
    return
  await untell(db, { to, from, group, data })
  await db.insert(notices).values({ userId: to, fromUserId: from, group, title: noticeTitles[group], note, data: JSON.stringify(data) })
}

/** A like that was taken back leaves no notice behind. */
export async function untell(db: Database, { to, from, group, data = {} }: Notice): Promise<void> {
  const sameThing = (['square_id', 'plan_id'] as const).map(key => sql`${notices.data}::json ->> ${key} is not distinct from ${data[key]?.toString() ?? null}`)
  await db.delete(notices).where(and(eq(notices.userId, to), eq(notices.fromUserId, from), eq(notices.group, group), ...sameThing))
}
