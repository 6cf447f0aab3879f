import { sql } from 'drizzle-orm'
import { index, integer, numeric, pgTable, primaryKey, text, timestamp } from 'drizzle-orm/pg-core'
import { now } from './columns'

export const users = pgTable('users', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  nickname: text().notNull().default(''),
  avatar: text().notNull().default(''),
  bio: text(),
  bgImage: text().notNull().default(''),
  /** 1 man, 0 woman. */
  gender: integer(),
  /** Such as 1996-5-1. */
  birthday: text(),
  /** As a service has confirmed it; no number of an identity card is kept. */
  realName: text(),
  province: text().notNull().default(''),
  exp: integer().notNull().default(0),
  money: numeric({ precision: 12, scale: 2 }).notNull().default('0'),

  // What signs this user in.
  mobile: text().unique(),
  passwordHash: text(),
  wechatId: text().unique(),
  appleId: text().unique(),

  /** Where notices are pushed to. */
  pushId: text(),
  /** A closed account can't be found or signed in to. */
  closedAt: timestamp({ withTimezone: true }),
  createdAt: now(),
}, table => [index('users_by_exp').on(table.exp, table.id).where(sql`${table.closedAt} is null`)])

const userId = () => integer().notNull().references(() => users.id, { onDelete: 'cascade' })

/** Sessions. Only the token's hash is kept; deleting the row ends the session everywhere at once. */
export const tokens = pgTable('tokens', {
  hash: text().primaryKey(),
  userId: userId(),
  createdAt: now(),
  /** To the day. */
  usedAt: now(),
}, table => [index('tokens_of_user').on(table.userId)])

/** Why users close their accounts, and the key that does it, for some minutes. */
export const closings = pgTable('closings', {
  userId: userId().primaryKey(),
  note: text().notNull(),
  images: text().array().notNull(),
  /** The key's hash, until it is used. */
  keyHash: text(),
  at: now(),
  /** Set while something that was under way at the closing may still store what has to leave, too. */
  leavesAgainAt: timestamp({ withTimezone: true }),
})

/** The last code sent to a number, for signing in, for binding the number to an account or for closing that. */
export const smsCodes = pgTable('sms_codes', {
  mobile: text().notNull(),
  purpose: text().$type<'login' | 'bind' | 'close'>().notNull(),
  hash: text().notNull(),
  tries: integer().notNull().default(0),
  sentAt: now(),
  usedAt: timestamp({ withTimezone: true }),
}, table => [primaryKey({ columns: [table.mobile, table.purpose] })])

/** How often something was tried lately, such as signing in from one address. */
export const attempts = pgTable('attempts', {
  key: text().primaryKey(),
  count: integer().notNull(),
  since: now(),
}, table => [index('attempts_by_age').on(table.since)])

export const follows = pgTable('follows', {
  userId: userId(),
  toUserId: userId(),
  createdAt: now(),
}, table => [
  primaryKey({ columns: [table.userId, table.toUserId] }),
  index('follows_by_age').on(table.userId, table.createdAt, table.toUserId),
  index('follows_of_followed').on(table.toUserId, table.createdAt, table.userId),
])

export const blocks = pgTable('blocks', {
  userId: userId(),
  toUserId: userId(),
  createdAt: now(),
}, table => [
  primaryKey({ columns: [table.userId, table.toUserId] }),
  index('blocks_of_blocked').on(table.toUserId),
])

/** A user's own labels for places and ways of travelling. */
export const userLabels = pgTable('user_labels', {
  userId: userId(),
  group: text().$type<'location' | 'traffic'>().notNull(),
  name: text().notNull(),
  at: now(),
}, table => [primaryKey({ columns: [table.userId, table.group, table.name] })])
