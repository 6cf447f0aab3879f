import { index, integer, pgTable, primaryKey, text } from 'drizzle-orm/pg-core'
import { address, now } from './columns'

export const posts = pgTable('posts', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: integer().notNull(),
  type: text().$type<'image' | 'video'>().notNull(),
  title: text().notNull(),
  content: text().notNull().default(''),
  images: text().array().notNull().default([]),
  video: text().notNull().default(''),
  videoImage: text().notNull().default(''),
  tags: text().array().notNull().default([]),
  planIds: integer().array().notNull().default([]),
  /** Users named in the post. */
  mentions: integer().array().notNull().default([]),
  ...address,
  likeNumber: integer().notNull().default(0),
  collectNumber: integer().notNull().default(0),
  commentNumber: integer().notNull().default(0),
  viewNumber: integer().notNull().default(0),
  createdAt: now(),
}, table => [
  index('posts_of_user').on(table.userId, table.createdAt),
  index('posts_by_age').on(table.createdAt),
])

const postId = () => integer().notNull().references(() => posts.id, { onDelete: 'cascade' })

/** Posts that a user liked or collected; the mark outlives the post, so that his list can say it is gone. */
export const postMarks = pgTable('post_marks', {
  userId: integer().notNull(),
  kind: text().$type<'like' | 'collect'>().notNull(),
  postId: integer().notNull(),
  at: now(),
}, table => [
  primaryKey({ columns: [table.userId, table.kind, table.postId] }),
  index('post_marks_of_post').on(table.postId),
])

export const postComments = pgTable('post_comments', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  postId: postId(),
  userId: integer().notNull(),
  /** The comment that this one answers; empty for one on the post itself. */
  parentId: integer(),
  content: text().notNull(),
  images: text().array().notNull().default([]),
  mentions: integer().array().notNull().default([]),
  likeNumber: integer().notNull().default(0),
  createdAt: now(),
}, table => [index('post_comments_of_post').on(table.postId, table.createdAt)])

export const commentLikes = pgTable('post_comment_likes', {
  userId: integer().notNull(),
  commentId: integer().notNull().references(() => postComments.id, { onDelete: 'cascade' }),
}, table => [primaryKey({ columns: [table.userId, table.commentId] })])

/** When a user last looked at the posts of his friends. */
export const feedVisits = pgTable('feed_visits', {
  userId: integer().primaryKey(),
  at: now(),
})
