import { pgTable, text } from 'drizzle-orm/pg-core'

/** The tables that the app brings rows for, with a mark of those that came last: a start writes what has changed since. */
export const brought = pgTable('brought', {
  name: text().primaryKey(),
  mark: text().notNull(),
})
