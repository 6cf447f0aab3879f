import { boolean, index, integer, pgTable, primaryKey, text, uniqueIndex } from 'drizzle-orm/pg-core'
import { now } from './columns'
import { plans } from './plan'
import { users } from './user'

const userId = () => integer().notNull().references(() => users.id, { onDelete: 'cascade' })

/** A conversation: of a plan's members, or of two users. Whoever writes into it locks its row first, so that the ids of its messages come in the order in which they are seen. */
export const chats = pgTable('chats', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  planId: integer().unique('chats_of_plan').references(() => plans.id, { onDelete: 'cascade' }),
  /** The two, the older account first. */
  firstId: integer().references(() => users.id, { onDelete: 'cascade' }),
  secondId: integer().references(() => users.id, { onDelete: 'cascade' }),
}, table => [uniqueIndex('chats_of_two').on(table.firstId, table.secondId)])

/** How each of two users has their conversation. */
export const chatSides = pgTable('chat_sides', {
  chatId: integer().notNull().references(() => chats.id, { onDelete: 'cascade' }),
  userId: userId(),
  otherId: userId(),
  /** The last message, by which the list sorts, and the last one that this side has seen. */
  lastId: integer().notNull(),
  seenId: integer().notNull().default(0),
  /** Taken out of the list until somebody writes again. */
  isHidden: boolean().notNull().default(false),
}, table => [
  primaryKey({ columns: [table.chatId, table.userId] }),
  index('chat_sides_by_age').on(table.userId, table.lastId, table.chatId),
])

export const messages = pgTable('messages', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  chatId: integer().notNull().references(() => chats.id, { onDelete: 'cascade' }),
  userId: userId(),
  type: text().notNull(),
  /** The words, the address of a picture or video, or a place as JSON text. */
  value: text().notNull().default(''),
  /** The post, plan, user, expense, transfer or diary post that it shows. It is read anew each time. */
  subjectId: integer(),
  /** The phone's own name of the message: sent twice, it is stored once. */
  key: text(),
  createdAt: now(),
}, table => [
  index('messages_of_chat').on(table.chatId, table.id),
  uniqueIndex('messages_sent_once').on(table.userId, table.key),
])
