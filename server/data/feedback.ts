import type { Feedback, FeedbackComment } from '@contract/records/feedback'
import type { SQL } from 'drizzle-orm'
import type { Database } from './database'
import { and, desc, eq, isNull, or, sql } from 'drizzle-orm'
import { alias } from 'drizzle-orm/pg-core'
import { commentFigure } from './commentFigure'
import { inWords } from './inWords'
import { lock } from './lock'
import { personFields } from './people/author'
import { notBlocked } from './people/friends'
import { commentLikes, comments } from './schema/comment'
import { feedback, feedbackLikes, reports } from './schema/feedback'
import { users } from './schema/user'
import { timeText } from './timeText'

const PAGE = 10
/** One more than the faces that a row shows. */
const FACES = 4

type Reader = number | undefined

/** Who wrote it sees it also when it was taken down. */
const isSeen = (me: Reader) => or(isNull(feedback.hiddenAt), eq(feedback.userId, me ?? 0))

async function read(db: Database, me: Reader, where: SQL | undefined, page = 1): Promise<Feedback[]> {
  const fans = sql<string[]>`array(select ${users.avatar} from ${feedbackLikes} join ${users} on ${users.id} = ${feedbackLikes.userId} where ${feedbackLikes.feedbackId} = ${feedback.id} order by ${feedbackLikes.at} limit ${FACES})`
  const liked = sql<boolean>`exists (select 1 from ${feedbackLikes} where ${feedbackLikes.feedbackId} = ${feedback.id} and ${feedbackLikes.userId} = ${me ?? 0})`
  const rows = await db.select({ row: feedback, author: personFields, fans, liked, said: commentFigure('feedback', me ?? 0) })
    .from(feedback)
    .innerJoin(users, eq(users.id, feedback.userId))
    .where(and(where, isSeen(me)))
    .orderBy(desc(feedback.createdAt), desc(feedback.id))
    .limit(PAGE)
    .offset((page - 1) * PAGE)
  return rows.map(({ row, author, fans, liked, said }) => ({
    id: row.id,
    group: row.group,
    content: row.content,
    images: row.images,
    userInfo: author,
    timeStr: timeText(row.createdAt),
    is_accept: row.isAccepted ? 'yes' : 'no',
    status: row.status,
    comment_count: said,
    like_number: row.likeNumber,
    is_like: liked,
    like_user: fans.map(avatar => ({ avatar })),
    admin_is_comment: row.isClosed ? 'yes' : 'no',
  }))
}

export function listFeedback(db: Database, me: Reader, { page, acceptedOnly = false }: { page?: number, acceptedOnly?: boolean }) {
  return read(db, me, and(notBlocked(me, feedback.userId), acceptedOnly ? eq(feedback.isAccepted, true) : undefined), page)
}

export const ownFeedback = (db: Database, me: number, page?: number) => read(db, me, eq(feedback.userId, me), page)

export async function readFeedback(db: Database, me: Reader, id: number): Promise<Feedback | undefined> {
  return (await read(db, me, eq(feedback.id, id)))[0]
}

/** Whether somebody can say something about it: it is there for him, and no block stands between him and its author. */
export async function mayAnswerFeedback(db: Database, me: number, id: number): Promise<boolean> {
  return await db.$count(feedback, and(eq(feedback.id, id), isSeen(me), notBlocked(me, feedback.userId))) > 0
}

type Said = Omit<typeof feedback.$inferInsert, 'userId'>

export async function addFeedback(db: Database, userId: number, said: Said): Promise<number> {
  const [row] = await db.insert(feedback).values({ ...said, userId }).returning({ id: feedback.id })
  return row!.id
}

export async function changeFeedback(db: Database, id: number, said: Said): Promise<number> {
  await db.update(feedback).set(said).where(eq(feedback.id, id))
  return id
}

/** The latest first, each with what it answers. */
export async function feedbackComments(db: Database, me: Reader, feedbackId: number, page = 1): Promise<FeedbackComment[]> {
  const answered = alias(comments, 'answered')
  const others = alias(users, 'others')
  const liked = sql<boolean>`exists (select 1 from ${commentLikes} where ${commentLikes.commentId} = ${comments.id} and ${commentLikes.userId} = ${me ?? 0})`
  const rows = await db.select({ comment: comments, author: personFields, liked, to: { content: answered.content, nickname: others.nickname } })
    .from(comments)
    .innerJoin(users, eq(users.id, comments.userId))
    .leftJoin(answered, and(eq(answered.id, comments.parentId), notBlocked(me, answered.userId)))
    .leftJoin(others, eq(others.id, answered.userId))
    .where(and(eq(comments.feedbackId, feedbackId), notBlocked(me, comments.userId)))
    .orderBy(desc(comments.createdAt), desc(comments.id))
    .limit(PAGE)
    .offset((page - 1) * PAGE)
  return rows.map(({ comment, author, liked, to }) => ({
    id: comment.id,
    userInfo: author,
    content: comment.content,
    images: comment.images,
    linkComment: { content: to.content === null ? '' : inWords(to.content), userInfo: { nickname: to.nickname ?? '' } },
    timeStr: timeText(comment.createdAt),
    like_number: comment.likeNumber,
    is_like: liked,
  }))
}

/** Stores a report, once while it waits; a further one of the same thing brings it up to date. */
export async function addReport(db: Database, report: typeof reports.$inferInsert): Promise<void> {
  await db.transaction(async (tx) => {
    await lock(tx, `reports of ${report.userId}`)
    await tx.delete(reports).where(and(eq(reports.userId, report.userId), eq(reports.group, report.group), eq(reports.targetId, report.targetId), isNull(reports.settledAt)))
    await tx.insert(reports).values(report)
  })
}
