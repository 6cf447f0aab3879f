import { boolean, index, integer, pgTable, text } from 'drizzle-orm/pg-core'
import { now } from './columns'
import { users } from './user'

const userId = () => integer().notNull().references(() => users.id, { onDelete: 'cascade' })

/** Messages between two users. */
export const chatMessages = pgTable('chat_messages', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  fromUserId: userId(),
  toUserId: userId(),
  type: text().notNull(),
  /** What was said, or the card's fields, as JSON text. */
  value: text().notNull(),
  seen: boolean().notNull().default(false),
  createdAt: now(),
}, table => [
  index('chat_messages_to').on(table.toUserId, table.id),
  index('chat_messages_from').on(table.fromUserId, table.id),
])
