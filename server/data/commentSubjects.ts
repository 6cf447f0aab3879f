import type { SQL } from 'drizzle-orm'
import type { PgColumn, PgTable } from 'drizzle-orm/pg-core'
import type { Database } from './database'
import type { Notice } from './people/notices'
import { and, eq, sql } from 'drizzle-orm'
import { isOpenTo } from './plans/rights'
import { comments } from './schema/comment'
import { feedback } from './schema/feedback'
import { plans } from './schema/plan'
import { posts } from './schema/post'
import { users } from './schema/user'

/** One kind of thing that people talk about. A further one needs its column in `comments`, its notices and an entry below. */
interface Kind {
  things: PgTable & { id: PgColumn }
  key: 'planId' | 'postId' | 'feedbackId'
  column: PgColumn
  notices: Record<'comment' | 'reply', Notice['group']>
  /** Every comment can be answered, not only those on the thing itself. */
  flat?: boolean
  /** For queries of users: who may read it, where that isn't everybody. */
  isReader?: (id: number) => SQL
  /** Moves its counter of comments; answers whose it is and what a notice about it shows. */
  count: (db: Database, id: number, change: number) => Promise<{ owner: number, data: Notice['data'] } | undefined>
}

const kinds = {
  plan: {
    things: plans,
    key: 'planId',
    column: comments.planId,
    notices: { comment: 'comment_plan', reply: 'comment_plan_comment' },
    isReader: id => sql`exists (select 1 from ${plans} where ${and(eq(plans.id, id), isOpenTo(users.id))})`,
    async count(db, id, change) {
      const [plan] = await db.update(plans).set({ discussNumber: sql`greatest(0, ${plans.discussNumber} + ${change})` }).where(eq(plans.id, id)).returning({ owner: plans.userId })
      return plan && { owner: plan.owner, data: { plan_id: id } }
    },
  },
  post: {
    things: posts,
    key: 'postId',
    column: comments.postId,
    notices: { comment: 'comment_square', reply: 'comment_square_comment' },
    async count(db, id, change) {
      const [post] = await db.update(posts).set({ commentNumber: sql`greatest(0, ${posts.commentNumber} + ${change})` }).where(eq(posts.id, id)).returning({ owner: posts.userId })
      return post && { owner: post.owner, data: { square_id: id } }
    },
  },
  feedback: {
    things: feedback,
    key: 'feedbackId',
    column: comments.feedbackId,
    notices: { comment: 'comment_feedback', reply: 'comment_feedback_comment' },
    flat: true,
    async count(db, id, change) {
      const [about] = await db.update(feedback).set({ commentNumber: sql`greatest(0, ${feedback.commentNumber} + ${change})` }).where(eq(feedback.id, id)).returning()
      return about && { owner: about.userId, data: { feedback_id: id, images: about.images.slice(0, 1) } }
    },
  },
} satisfies Record<string, Kind>

/** What is talked about. */
export interface Subject { about: keyof typeof kinds, id: number }

export const kindOf = ({ about }: Pick<Subject, 'about'>): Kind => kinds[about]

/** What a stored comment is about. */
export function subjectOf(comment: typeof comments.$inferSelect): Subject {
  const about = (Object.keys(kinds) as Subject['about'][]).find(about => comment[kinds[about].key] !== null)!
  return { about, id: comment[kinds[about].key]! }
}
