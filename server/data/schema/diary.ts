import { index, integer, pgTable, text } from 'drizzle-orm/pg-core'
import { address, now } from './columns'
import { plans } from './plan'
import { users } from './user'

/** What the travellers of a plan wrote and photographed on the way. */
export const diaryPosts = pgTable('diary_posts', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  planId: integer().notNull().references(() => plans.id, { onDelete: 'cascade' }),
  userId: integer().notNull().references(() => users.id, { onDelete: 'cascade' }),
  title: text().notNull().default(''),
  content: text().notNull().default(''),
  images: text().array().notNull().default([]),
  ...address,
  /** The moment that it tells of. */
  happenedAt: now(),
  /** What shows it in the square, and may be gone there. */
  postId: integer(),
}, table => [
  index('diary_posts_of_plan').on(table.planId, table.happenedAt),
  index('diary_posts_of_user').on(table.userId, table.happenedAt, table.id),
])
