import { boolean, index, integer, numeric, pgTable, text, timestamp } from 'drizzle-orm/pg-core'
import { address } from './columns'
import { diaryPosts } from './diary'
import { plans } from './plan'
import { users } from './user'

const userId = () => integer().notNull().references(() => users.id, { onDelete: 'cascade' })

/** What the travellers of a plan have spent. */
export const bills = pgTable('bills', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  planId: integer().notNull().references(() => plans.id, { onDelete: 'cascade' }),
  /** Who wrote it down, and who paid. */
  userId: userId(),
  payerId: userId(),
  /** The diary post that tells of it; they go together. */
  diaryPostId: integer().unique('bills_of_diary_post').references(() => diaryPosts.id, { onDelete: 'cascade' }),
  /** Its category: an icon with a name. */
  icon: text().notNull(),
  category: text().notNull(),
  note: text().notNull().default(''),
  price: numeric({ precision: 12, scale: 2, mode: 'number' }).notNull(),
  images: text().array().notNull().default([]),
  ...address,
  isShared: boolean().notNull().default(false),
  /** Among whom it is shared. */
  sharers: integer().array().notNull().default([]),
  paidAt: timestamp({ withTimezone: true }).notNull(),
}, table => [index('bills_of_plan').on(table.planId, table.paidAt)])
