import { index, jsonb, pgTable, text, timestamp } from 'drizzle-orm/pg-core'

/** What services outside have answered, for as long as it holds. */
export const answers = pgTable('answers', {
  /** Its hash: questions may be long. */
  question: text().primaryKey(),
  answer: jsonb().notNull(),
  until: timestamp({ withTimezone: true }).notNull(),
}, table => [index('answers_by_end').on(table.until)])
