import { index, integer, pgTable, text } from 'drizzle-orm/pg-core'
import { now } from './columns'
import { users } from './user'

/** What users asked the planner for, and what came of it. */
export const plannerTasks = pgTable('planner_tasks', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: integer().notNull().references(() => users.id, { onDelete: 'cascade' }),
  /** A wish for a trip; a text that tells one; the places of a text, of a page on the web; and the list of places that an older reader made. */
  kind: text().$type<'wish' | 'note' | 'places' | 'page' | 'list'>().notNull(),
  status: text().$type<'running' | 'done' | 'failed'>().notNull().default('running'),
  content: text().notNull(),
  name: text().notNull().default(''),
  /** The outcome as JSON text. */
  result: text().notNull().default(''),
  /** Why it failed, in words for the user. */
  reason: text().notNull().default(''),
  /** Renewed by whoever works on it: a task that nobody works on any more is taken up again. */
  workedAt: now(),
  tries: integer().notNull().default(1),
  createdAt: now(),
}, table => [index('planner_tasks_of_user').on(table.userId, table.id)])
