import { index, integer, pgTable, text } from 'drizzle-orm/pg-core'
import { now } from './columns'
import { users } from './user'

/** Ways through several cities that a user has searched. */
export const savedRoutes = pgTable('saved_routes', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: integer().notNull().references(() => users.id, { onDelete: 'cascade' }),
  /** As the phone sent it, to be answered unchanged. */
  data: text().notNull(),
  at: now(),
}, table => [index('saved_routes_of_user').on(table.userId, table.id)])
