import { integer, pgTable, primaryKey, text } from 'drizzle-orm/pg-core'
import { now } from './columns'
import { users } from './user'

/** What phones have sent under a key of their own, and what came of it: sent again, it is still one thing. */
export const sentKeys = pgTable('sent_keys', {
  userId: integer().notNull().references(() => users.id, { onDelete: 'cascade' }),
  /** The kind of thing, such as "post". */
  kind: text().notNull(),
  key: text().notNull(),
  /** Short for all that was sent, to know whether it was changed since. */
  digest: text().notNull().default(''),
  /** As JSON text. */
  answer: text().notNull().default('null'),
  at: now(),
}, table => [primaryKey({ columns: [table.userId, table.kind, table.key] })])
