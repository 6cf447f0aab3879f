import { index, integer, pgTable, primaryKey, text, unique } from 'drizzle-orm/pg-core'
import { address, now } from './columns'
import { users } from './user'

/** How a user felt on a day. */
export const moods = pgTable('moods', {
  userId: integer().notNull(),
  /** Such as 2026-05-01, by the user's own clock. */
  day: text().notNull(),
  name: text().notNull(),
  image: text().notNull(),
  id: integer().notNull().generatedByDefaultAsIdentity(),
  note: text().notNull().default(''),
  /** What he photographed that day. */
  images: text().array().notNull().default([]),
  ...address,
}, table => [primaryKey({ columns: [table.userId, table.day] }), unique('moods_by_id').on(table.id)])

/** Moods that a user has beside those that everybody has. */
export const ownMoods = pgTable('own_moods', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: integer().notNull().references(() => users.id, { onDelete: 'cascade' }),
  name: text().notNull(),
  image: text().notNull(),
  createdAt: now(),
}, table => [index('own_moods_of_user').on(table.userId)])
