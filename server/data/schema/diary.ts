import { doublePrecision, index, integer, pgTable, text, timestamp } from 'drizzle-orm/pg-core'
import { plans } from './plan'
import { users } from './user'

/** What the travellers of a plan wrote and photographed on the way. */
export const diaryPosts = pgTable('diary_posts', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  planId: integer().notNull().references(() => plans.id, { onDelete: 'cascade' }),
  userId: integer().notNull().references(() => users.id, { onDelete: 'cascade' }),
  title: text().notNull().default(''),
  content: text().notNull().default(''),
  images: text().array().notNull().default([]),
  province: text().notNull().default(''),
  city: text().notNull().default(''),
  district: text().notNull().default(''),
  address: text().notNull().default(''),
  addressName: text().notNull().default(''),
  latitude: doublePrecision(),
  longitude: doublePrecision(),
  /** The moment that it tells of. */
  happenedAt: timestamp({ withTimezone: true }).notNull().defaultNow(),
}, table => [index('diary_posts_of_plan').on(table.planId, table.happenedAt)])
