import { boolean, index, integer, pgTable, text, uniqueIndex } from 'drizzle-orm/pg-core'
import { now } from './columns'
import { comments } from './comment'
import { plans } from './plan'
import { posts } from './post'
import { users } from './user'

const userId = () => integer().references(() => users.id, { onDelete: 'cascade' })

/** What happened to a user's things, and who did it. */
export const notices = pgTable('notices', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: userId().notNull(),
  fromUserId: userId(),
  group: text().notNull(),
  title: text().notNull().default(''),
  note: text().notNull().default(''),
  /** What the notice leads to, as JSON text. */
  data: text().notNull().default('{}'),
  /** The comment that it tells of; a removed one is not told of any more. */
  commentId: integer().references(() => comments.id, { onDelete: 'cascade' }),
  /** What it is about; it goes with it. */
  planId: integer().references(() => plans.id, { onDelete: 'cascade' }),
  postId: integer().references(() => posts.id, { onDelete: 'cascade' }),
  /** What of the plan it waits for, such as its chat to be read: one notice tells of it, until that is done. */
  topic: text(),
  seen: boolean().notNull().default(false),
  createdAt: now(),
}, table => [
  index('notices_of_user').on(table.userId, table.id),
  index('notices_from_user').on(table.fromUserId, table.userId),
  index('notices_of_comment').on(table.commentId),
  uniqueIndex('notices_of_plan').on(table.planId, table.userId, table.topic),
  index('notices_of_post').on(table.postId),
])
