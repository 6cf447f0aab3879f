import { boolean, index, integer, pgTable, primaryKey, text, timestamp } from 'drizzle-orm/pg-core'
import { now } from './columns'
import { users } from './user'

const userId = () => integer().notNull().references(() => users.id, { onDelete: 'cascade' })

/** What users say to the people behind the app, for everybody to read. */
export const feedback = pgTable('feedback', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: userId(),
  /** The name of its type. */
  group: text().notNull(),
  content: text().notNull(),
  images: text().array().notNull().default([]),
  wechat: text().notNull().default(''),
  phone: text().notNull().default(''),
  qq: text().notNull().default(''),
  isAccepted: boolean().notNull().default(false),
  /** How far an accepted one is. */
  status: text().$type<'' | 'pending' | 'ing' | 'over'>().notNull().default(''),
  /** Nobody follows it up any more. */
  isClosed: boolean().notNull().default(false),
  likeNumber: integer().notNull().default(0),
  commentNumber: integer().notNull().default(0),
  /** Taken from everybody but its author. */
  hiddenAt: timestamp({ withTimezone: true }),
  createdAt: now(),
}, table => [
  index('feedback_by_age').on(table.createdAt, table.id),
  index('feedback_of_user').on(table.userId, table.createdAt),
])

export const feedbackLikes = pgTable('feedback_likes', {
  userId: userId(),
  feedbackId: integer().notNull().references(() => feedback.id, { onDelete: 'cascade' }),
  at: now(),
}, table => [primaryKey({ columns: [table.userId, table.feedbackId] }), index('feedback_likes_by_age').on(table.feedbackId, table.at)])

/** What users found wrong with a post, a person or a feedback. */
export const reports = pgTable('reports', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: userId(),
  /** The kind of thing, and which. */
  group: text().$type<'square' | 'user' | 'feedback'>().notNull(),
  targetId: integer().notNull(),
  reason: text().notNull(),
  note: text().notNull().default(''),
  images: text().array().notNull().default([]),
  /** Empty while it waits. */
  settledAt: timestamp({ withTimezone: true }),
  createdAt: now(),
}, table => [index('reports_waiting').on(table.settledAt, table.createdAt), index('reports_of_user').on(table.userId)])
