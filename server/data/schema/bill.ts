import { sql } from 'drizzle-orm'
import { boolean, index, integer, numeric, pgTable, text, timestamp, uniqueIndex } from 'drizzle-orm/pg-core'
import { address, now } from './columns'
import { diaryPosts } from './diary'
import { plans } from './plan'
import { users } from './user'

const money = () => numeric({ precision: 12, scale: 2, mode: 'number' })
const userId = () => integer().notNull().references(() => users.id, { onDelete: 'cascade' })

/** What the travellers of a plan have spent. */
export const bills = pgTable('bills', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  planId: integer().notNull().references(() => plans.id, { onDelete: 'cascade' }),
  /** Who wrote it down, and who paid. */
  userId: userId(),
  payerId: userId(),
  /** The diary post that tells of it, and takes it along where nobody else has a part in it. */
  diaryPostId: integer().unique('bills_of_diary_post').references(() => diaryPosts.id, { onDelete: 'cascade' }),
  /** Its category: an icon with a name. */
  icon: text().notNull(),
  category: text().notNull(),
  note: text().notNull().default(''),
  price: money().notNull(),
  images: text().array().notNull().default([]),
  ...address,
  isShared: boolean().notNull().default(false),
  /** Among whom it is shared, each of them once. */
  sharers: integer().array().notNull().default([]),
  /** What each of them bears. The payer has the cents that are left over; nothing where nobody shares. */
  share: money().generatedAlwaysAs(sql`case when is_shared and cardinality(sharers) > 0 then trunc(price / cardinality(sharers), 2) end`),
  paidAt: timestamp({ withTimezone: true }).notNull(),
  /** The item of the plan that it was taken from; its position tells the dishes of one list apart. */
  itemTempId: text(),
  itemPosition: integer(),
  itemName: text(),
}, table => [
  index('bills_of_plan').on(table.planId, table.paidAt, table.id),
  uniqueIndex('bills_of_item').on(table.planId, table.itemTempId, table.itemPosition, table.itemName),
])

/** Money that one traveller gave another to settle what they owe. */
export const transfers = pgTable('transfers', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  planId: integer().notNull().references(() => plans.id, { onDelete: 'cascade' }),
  /** Who wrote it down: the payer or the receiver. */
  userId: userId(),
  payerId: userId(),
  receiverId: userId(),
  price: money().notNull(),
  note: text().notNull().default(''),
  images: text().array().notNull().default([]),
  /** What the receiver says: 0 nothing yet, 1 received, -2 not received. */
  status: integer().$type<0 | 1 | -2>().notNull().default(0),
  /** The receiver had written it down, and the payer has known it again. */
  isAgreed: boolean().notNull().default(false),
  at: now(),
}, table => [index('transfers_of_plan').on(table.planId, table.id)])

/** Categories that a user has beside those that everybody has. */
export const billCategories = pgTable('bill_categories', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: userId(),
  icon: text().notNull(),
  name: text().notNull(),
}, table => [uniqueIndex('bill_categories_of_user').on(table.userId, table.name, table.icon)])
