import { index, integer, numeric, pgTable, text, timestamp, unique } from 'drizzle-orm/pg-core'
import { now } from './columns'
import { plans } from './plan'
import { users } from './user'

/** Copies of plans that were sold or are waiting for their money: one order a buyer and plan, however often he tries. */
export const planOrders = pgTable('plan_orders', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: integer().notNull().references(() => users.id, { onDelete: 'cascade' }),
  planId: integer().references(() => plans.id, { onDelete: 'set null' }),
  /** Who gets the money. */
  sellerId: integer().references(() => users.id, { onDelete: 'set null' }),
  // The plan as it was sold: its author may change or remove it.
  name: text().notNull(),
  image: text().notNull(),
  price: numeric({ precision: 10, scale: 2, mode: 'number' }).notNull(),
  createdAt: now(),
  paidAt: timestamp({ withTimezone: true }),
  /** The money came when plan or seller were gone, and lies on the buyer's balance. */
  paidBackAt: timestamp({ withTimezone: true }),
}, table => [
  unique('plan_orders_once').on(table.userId, table.planId),
  index('plan_orders_of_seller').on(table.sellerId),
])
