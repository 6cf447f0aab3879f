import type { SQL } from 'drizzle-orm'
import type { PgTable } from 'drizzle-orm/pg-core'
import type { Database } from './database'
import type { Notice } from './people/notices'
import { and, eq, getTableColumns, isNull, sql } from 'drizzle-orm'
import { hold } from './lock'
import { notBlocked } from './people/friends'
import { tell, untell } from './people/notices'
import { isPostGuest } from './posts/rights'
import { commentLikes, comments } from './schema/comment'
import { feedback, feedbackLikes } from './schema/feedback'
import { planMarks, plans } from './schema/plan'
import { postMarks, posts } from './schema/post'

/** Stores a row or takes it away; tells whether that changed anything. */
export async function toggleRow<Table extends PgTable>(db: Database, table: Table, row: Table['$inferInsert'], on: boolean): Promise<boolean> {
  const columns = getTableColumns(table)
  const same = and(...Object.entries(row).map(([name, value]) => eq(columns[name]!, value)))
  const moved = on ? await db.insert(table).values(row).onConflictDoNothing().returning() : await db.delete(table).where(same).returning()
  return moved.length > 0
}

interface Markable<Marks extends PgTable> {
  marks: Marks
  mark: Marks['$inferInsert']
  /** What its owner is told; nothing when there is no such thing, or not for this user. Locks it, as removing it does. */
  find: (db: Database) => Promise<Omit<Notice, 'from'> | undefined>
  count: (db: Database, change: number) => Promise<unknown>
}

/** Likes or collects something, or takes that back. The counter moves only when the mark did, and then the owner hears of it. False when there is nothing to mark. */
async function setMark<Marks extends PgTable>(db: Database, from: number, on: boolean, { marks, mark, find, count }: Markable<Marks>): Promise<boolean> {
  return db.transaction(async (tx) => {
    const about = await find(tx)
    if (on && !about)
      return false
    if (await toggleRow(tx, marks, mark, on)) {
      await count(tx, on ? 1 : -1)
      if (about)
        await (on ? tell : untell)(tx, { ...about, from })
    }
    return true
  })
}

type Kind = 'like' | 'collect'
const counters = { like: 'likeNumber', collect: 'collectNumber' } as const

/** Who may set a mark is for `right` to say; everybody may take back his own. */
export function markPlan(db: Database, userId: number, planId: number, kind: Kind, on: boolean, right: SQL): Promise<boolean> {
  const counter = counters[kind]
  return setMark(db, userId, on, {
    marks: planMarks,
    mark: { userId, kind, planId },
    async find(tx) {
      const [plan] = await tx.select({ to: plans.userId }).from(plans).where(and(eq(plans.id, planId), on ? right : undefined)).for('no key update')
      return plan && { to: plan.to, group: `${kind}_plan`, data: { plan_id: planId } }
    },
    count: (tx, change) => tx.update(plans).set({ [counter]: sql`${plans[counter]} + ${change}` }).where(eq(plans.id, planId)),
  })
}

/** Nobody marks the posts of whom he blocked, or who blocked him; everybody may take back his own mark. */
export function markPost(db: Database, userId: number, postId: number, kind: Kind, on: boolean): Promise<boolean> {
  const counter = counters[kind]
  return setMark(db, userId, on, {
    marks: postMarks,
    mark: { userId, kind, postId },
    async find(tx) {
      const [post] = await tx.select({ to: posts.userId }).from(posts).where(and(eq(posts.id, postId), on ? isPostGuest(userId) : undefined)).for('no key update')
      return post && { to: post.to, group: `${kind}_square`, data: { square_id: postId } }
    },
    count: (tx, change) => tx.update(posts).set({ [counter]: sql`${posts[counter]} + ${change}` }).where(eq(posts.id, postId)),
  })
}

/** Likes a feedback for good. */
export function likeFeedback(db: Database, userId: number, feedbackId: number): Promise<boolean> {
  return setMark(db, userId, true, {
    marks: feedbackLikes,
    mark: { userId, feedbackId },
    async find(tx) {
      const [about] = await tx.select().from(feedback).where(and(eq(feedback.id, feedbackId), isNull(feedback.hiddenAt), notBlocked(userId, feedback.userId))).for('no key update')
      return about && { to: about.userId, group: 'like_feedback', note: about.content, data: { feedback_id: feedbackId, images: about.images.slice(0, 1) } }
    },
    count: (tx, change) => tx.update(feedback).set({ likeNumber: sql`${feedback.likeNumber} + ${change}` }).where(eq(feedback.id, feedbackId)),
  })
}

const subjects = { plan: comments.planId, square: comments.postId, feedback: comments.feedbackId }
const things = { plan: plans, square: posts, feedback }

/** Likes a comment on a thing of this kind; a block forbids it as it does for posts. */
export function likeComment(db: Database, userId: number, commentId: number, on: boolean, about: keyof typeof subjects): Promise<boolean> {
  const subject = subjects[about]
  return setMark(db, userId, on, {
    marks: commentLikes,
    mark: { userId, commentId },
    async find(tx) {
      const [known] = await tx.select({ subject }).from(comments).where(eq(comments.id, commentId))
      if (known?.subject)
        await hold(tx, things[about], known.subject)
      const [comment] = await tx.select({ to: comments.userId, subject }).from(comments).where(and(eq(comments.id, commentId), on ? notBlocked(userId, comments.userId) : undefined)).for('no key update')
      return comment?.subject ? { to: comment.to, group: `like_comment_${about}`, comment: commentId, data: { [`${about}_id`]: comment.subject } } : undefined
    },
    count: (tx, change) => tx.update(comments).set({ likeNumber: sql`${comments.likeNumber} + ${change}` }).where(eq(comments.id, commentId)),
  })
}
