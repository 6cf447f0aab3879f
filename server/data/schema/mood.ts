import { integer, pgTable, primaryKey, text } from 'drizzle-orm/pg-core'

/** How a user felt on a day. */
export const moods = pgTable('moods', {
  userId: integer().notNull(),
  /** Such as 2026-05-01, by the clock of the app's users. */
  day: text().notNull(),
  name: text().notNull(),
  image: text().notNull(),
}, table => [primaryKey({ columns: [table.userId, table.day] })])
