import { sql } from 'drizzle-orm'
import { doublePrecision, index, integer, pgTable, primaryKey, text, timestamp } from 'drizzle-orm/pg-core'
import { address, now } from './columns'

export const posts = pgTable('posts', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: integer().notNull(),
  type: text().$type<'image' | 'video'>().notNull(),
  title: text().notNull(),
  content: text().notNull().default(''),
  images: text().array().notNull().default([]),
  /** Width and height of the first picture, once somebody has asked for them. */
  imageSize: integer().array(),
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
  /** Taken from the square by the people behind the app. */
  hiddenAt: timestamp({ withTimezone: true }),
  /** Marks and youth together, by which the square sorts: a week weighs as much as ten likes. */
  warmth: doublePrecision().notNull().generatedAlwaysAs(sql`like_number + collect_number + extract(epoch from created_at - to_timestamp(0)) / 60480`),
}, table => [
  index('posts_of_user').on(table.userId, table.createdAt),
  index('posts_by_age').on(table.createdAt, table.id, table.userId),
  index('posts_by_warmth').on(table.warmth, table.id, table.userId),
  index('posts_by_tag').using('gin', table.tags),
  index('posts_by_mention').using('gin', table.mentions),
])

/** Posts that a user liked or collected; the mark outlives the post, so that his list can say it is gone. */
export const postMarks = pgTable('post_marks', {
  userId: integer().notNull(),
  kind: text().$type<'like' | 'collect'>().notNull(),
  postId: integer().notNull(),
  at: now(),
}, table => [
  primaryKey({ columns: [table.userId, table.kind, table.postId] }),
  index('post_marks_by_age').on(table.userId, table.kind, table.at, table.postId),
  index('post_marks_of_post').on(table.postId),
])

/** When a user last looked at the posts of his friends. */
export const feedVisits = pgTable('feed_visits', {
  userId: integer().primaryKey(),
  at: now(),
})
