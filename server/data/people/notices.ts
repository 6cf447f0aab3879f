import type { Notice as NoticeRecord } from '@contract/records/notice'
import type { Database } from '../database'
import { and, eq, inArray, isNull, ne, not, or, sql } from 'drizzle-orm'
import { isForReader } from '../commentFigure'
import { inWords } from '../inWords'
import { idsOf, inOrder, isOneOf } from '../lists'
import { isOpenTo } from '../plans/rights'
import { filmCover } from '../posts/filmCover'
import { isPostGuest } from '../posts/rights'
import { comments } from '../schema/comment'
import { feedback } from '../schema/feedback'
import { notices } from '../schema/notice'
import { plans } from '../schema/plan'
import { posts } from '../schema/post'
import { users } from '../schema/user'
import { timeText } from '../timeText'
import { isBlockedBetween, notBlocked } from './friends'
import { toUserRow, userRowFields } from './users'

const PAGE = 20

const noticeTitles = {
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
  like_feedback: '赞了你的反馈',
  like_comment_feedback: '赞了你的评论',
  comment_feedback: '评论了你的反馈',
  comment_feedback_comment: '回复了你的评论',
  follow_you: '追踪了你',
}

/** What a notice opens, by the name of its id. */
const subjects = ['square_id', 'plan_id', 'feedback_id'] as const

export interface Notice {
  to: number
  from: number
  group: keyof typeof noticeTitles
  /** Where the group's own doesn't fit. */
  title?: string
  /** What it is about, in words. */
  note?: string
  /** What a tap opens. */
  data?: { [id in typeof subjects[number]]?: number } & { /** Of a feedback, which nobody changes. */ images?: string[] }
  /** The comment that it tells of. */
  comment?: number
}

/** What the app itself has to say, or somebody by way of it. */
interface AppNotice {
  to: number
  from?: number
  group: 'other'
  title: string
  note?: string
  /** The page that a tap opens, with its query, and the picture beside it. */
  path?: string
  image?: string
  /** What of which plan it waits for. */
  plan?: number
  topic?: string
}

/** A notice as it is stored. It goes with the comment, plan or post that it is about. */
export function toNoticeRow(notice: Notice | AppNotice): typeof notices.$inferInsert {
  const { to, from, group, title, note } = notice
  const row = { userId: to, fromUserId: from, group, note }
  if (notice.group === 'other')
    return { ...row, title, data: JSON.stringify({ path: notice.path, image: notice.image }), planId: notice.plan, topic: notice.topic }
  const { data = {}, comment } = notice
  return { ...row, title: title ?? noticeTitles[notice.group], data: JSON.stringify(data), commentId: comment, planId: data.plan_id, postId: data.square_id }
}

/** Tells a user what somebody else did with his things, once, or what the app has to say. Nobody hears of himself, nor what somebody did from whom a block parts him; but his trips and his money he has to know. */
export async function tell(db: Database, notice: Notice | AppNotice): Promise<void> {
  const { to, from } = notice
  if (to === from)
    return
  if (notice.group !== 'other') {
    if (await isBlockedBetween(db, to, notice.from))
      return
    await untell(db, notice)
  }
  await db.insert(notices).values(toNoticeRow(notice)).onConflictDoNothing()
}

/** A like that was taken back leaves no notice behind. */
export async function untell(db: Database, { to, from, group, data = {}, comment }: Notice): Promise<void> {
  const sameThing = subjects.map(key => sql`${notices.data}::json ->> ${key} is not distinct from ${data[key]?.toString() ?? null}`)
  await db.delete(notices).where(and(eq(notices.userId, to), eq(notices.fromUserId, from), eq(notices.group, group), comment ? eq(notices.commentId, comment) : isNull(notices.commentId), ...sameThing))
}

/** What a user was told and may still know: not what was said of a plan, post or feedback that is closed to him by now, among travellers alone, or by whom a block parts from him. The offsets have each thing looked up by itself, however many there are. */
function toldTo(me: number) {
  const isHidden = sql`exists (select 1 from ${comments} where ${comments.id} = ${notices.commentId} and not ${isForReader(me, comments)} offset 0)`
  const isOpen = sql`exists (select 1 from ${plans} where ${plans.id} = ${notices.planId} and ${isOpenTo(me)} offset 0) and not ${isHidden}`
  const isThere = sql`exists (select 1 from ${posts} where ${posts.id} = ${notices.postId} and ${isPostGuest(me)} offset 0)`
  const isDown = sql`exists (select 1 from ${comments} join ${feedback} on ${feedback.id} = ${comments.feedbackId} where ${comments.id} = ${notices.commentId} and ${feedback.hiddenAt} is not null and ${feedback.userId} <> ${me} offset 0)`
  return and(eq(notices.userId, me), or(eq(notices.group, 'other'), and(notBlocked(me, notices.fromUserId), or(isNull(notices.planId), isOpen), or(isNull(notices.postId), isThere), not(isDown))))
}

const unseen = (me: number) => and(toldTo(me), eq(notices.seen, false))

export function countUnseenNotices(db: Database, me: number): Promise<number> {
  return db.$count(notices, unseen(me))
}

export async function seeNotices(db: Database, me: number): Promise<void> {
  await db.update(notices).set({ seen: true }).where(and(eq(notices.userId, me), eq(notices.seen, false)))
}

/** What a user was told, of all groups or of some, the latest first. Words and pictures are those of today: what was taken out of a post isn't found here, either. */
export async function listNotices(db: Database, me: number, page?: number, groups?: string[]): Promise<NoticeRecord[]> {
  const where = and(toldTo(me), groups && inArray(notices.group, groups))
  const ids = await idsOf(db, notices.id, { where, order: [], page, size: PAGE })
  if (!ids.length)
    return []
  const rows = await db.select({ notice: notices, from: userRowFields(me), said: comments.content, post: posts, plan: { name: plans.name, image: plans.image } })
    .from(notices)
    .leftJoin(users, eq(users.id, notices.fromUserId))
    .leftJoin(comments, eq(comments.id, notices.commentId))
    .leftJoin(posts, eq(posts.id, notices.postId))
    // Who isn't there any more hears of his money, and sees nothing new of the plan.
    .leftJoin(plans, and(eq(plans.id, notices.planId), ne(notices.group, 'other')))
    .where(isOneOf(notices.id, ids))
  return inOrder(ids, rows, ({ notice }) => notice.id).map(({ notice: { id, group, title, note, data, fromUserId, createdAt }, from, said, post, plan }) => {
    const { path = '', ...told } = JSON.parse(data)
    const pictures = group.startsWith('like_comment_') ? {} : post ? { images: post.images.slice(0, 1), video_image: filmCover(post) } : plan ? { image: plan.image } : {}
    const about = { ...told, ...pictures }
    const words = said === null ? post?.title ?? plan?.name ?? note : inWords(said)
    return { id, group, title, note: words, path, timeStr: timeText(createdAt), add_user_id: fromUserId ?? 0, userInfo: fromUserId && from ? toUserRow(from) : undefined, data_json: about, image: about.image ?? '' }
  })
}
