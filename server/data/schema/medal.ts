import { boolean, index, integer, pgTable, primaryKey, text } from 'drizzle-orm/pg-core'
import { now } from './columns'
import { users } from './user'

const userId = () => integer().notNull().references(() => users.id, { onDelete: 'cascade' })

/** What a user has earned: it stays his, whatever he deletes later. */
export const userMedals = pgTable('user_medals', {
  userId: userId(),
  medalId: integer().notNull(),
  at: now(),
  /** Whether he has been told. */
  isSeen: boolean().notNull().default(false),
}, table => [primaryKey({ columns: [table.userId, table.medalId] })])

/** Medals that users would like to have. */
export const medalSuggestions = pgTable('medal_suggestions', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: userId(),
  name: text().notNull(),
  /** What would earn it. */
  note: text().notNull(),
  /** What its picture should show. */
  keywords: text().notNull(),
  images: text().array().notNull().default([]),
  /** 0 waits, 1 accepted, 2 refused. */
  state: integer().$type<0 | 1 | 2>().notNull().default(0),
  createdAt: now(),
}, table => [index('medal_suggestions_of_user').on(table.userId, table.id)])

/** Medals that came from users, beside those that the app has of its own. */
export const medals = pgTable('medals', {
  /** The app's own stand below. */
  id: integer().primaryKey().generatedByDefaultAsIdentity({ startWith: 1000 }),
  suggestionId: integer().unique().references(() => medalSuggestions.id, { onDelete: 'set null' }),
  /** Who thought it up. */
  userId: integer().notNull().references(() => users.id, { onDelete: 'cascade' }),
  name: text().notNull(),
  /** What earns it, in words. */
  note: text().notNull(),
  /** What its picture shows. */
  keywords: text().notNull(),
  /** What must have been done for it, such as "cities", and how often. */
  deed: text().notNull(),
  needed: integer().notNull().default(1),
  /** A place or a city, where only visits to it count. */
  place: text().notNull().default(''),
  exp: integer().notNull(),
})
