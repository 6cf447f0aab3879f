import { integer, pgTable, primaryKey, text } from 'drizzle-orm/pg-core'

/**
 * The texts that searches look through, beside their things: those change with every like and view, and an index of texts
 * takes long to follow. Triggers keep them, and nothing else writes here. A further kind of thing needs what 0002_search.sql has
 * for each: a line in the view `search_sources`, a trigger and an index.
 */
export const searchTexts = pgTable('search_texts', {
  kind: text().$type<'plan' | 'post' | 'place' | 'user'>().notNull(),
  id: integer().notNull(),
  text: text().notNull(),
}, table => [primaryKey({ columns: [table.kind, table.id] })])
