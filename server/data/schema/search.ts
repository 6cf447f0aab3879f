import { integer, pgTable, primaryKey, text } from 'drizzle-orm/pg-core'

/**
 * The texts that searches look through, beside their things: those change with every like and view, and an index of texts
 * takes long to follow. Triggers keep them (migrations/0002_search.sql); nothing else writes here.
 */
export const searchTexts = pgTable('search_texts', {
  kind: text().$type<'plan' | 'post' | 'place' | 'user'>().notNull(),
  id: integer().notNull(),
  text: text().notNull(),
}, table => [primaryKey({ columns: [table.kind, table.id] })])
