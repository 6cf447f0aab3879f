import type { AnyPgColumn } from 'drizzle-orm/pg-core'
import { sql } from 'drizzle-orm'
import { boolean, check, index, integer, pgTable, primaryKey, text } from 'drizzle-orm/pg-core'
import { now } from './columns'
import { feedback } from './feedback'
import { plans } from './plan'
import { posts } from './post'

/** What users say about a post, a plan or a feedback, each comment with the replies below it. Posts had comments first, hence the table's name. */
export const comments = pgTable('post_comments', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  postId: integer().references(() => posts.id, { onDelete: 'cascade' }),
  planId: integer().references(() => plans.id, { onDelete: 'cascade' }),
  feedbackId: integer().references(() => feedback.id, { onDelete: 'cascade' }),
  userId: integer().notNull(),
  /** The comment that this one stands below; empty for one on the thing itself. */
  parentId: integer().references((): AnyPgColumn => comments.id, { onDelete: 'cascade' }),
  content: text().notNull(),
  images: text().array().notNull().default([]),
  /** Users named in it. */
  mentions: integer().array().notNull().default([]),
  likeNumber: integer().notNull().default(0),
  /** Said while its plan was private: it stays among the travellers when that is opened. */
  isInner: boolean().notNull().default(false),
  createdAt: now(),
}, table => [
  index('post_comments_of_post').on(table.postId, table.createdAt),
  index('comments_of_plan').on(table.planId, table.createdAt),
  index('comments_of_feedback').on(table.feedbackId, table.createdAt),
  index('comments_below').on(table.parentId),
  index('comments_inner').on(table.planId).where(sql`${table.isInner}`),
  check('comments_about_one_thing', sql`num_nonnulls(${table.postId}, ${table.planId}, ${table.feedbackId}) = 1`),
])

export const commentLikes = pgTable('post_comment_likes', {
  userId: integer().notNull(),
  commentId: integer().notNull().references(() => comments.id, { onDelete: 'cascade' }),
}, table => [primaryKey({ columns: [table.userId, table.commentId] })])
