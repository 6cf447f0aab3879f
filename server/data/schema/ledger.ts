import { bigint, index, integer, pgTable, text, unique } from 'drizzle-orm/pg-core'
import { now } from './columns'
import { users } from './user'

const userId = () => integer().references(() => users.id, { onDelete: 'cascade' })

/** What each deed gave in experience: `users.exp` is the sum of a user's rows. */
export const expLog = pgTable('exp_log', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: userId().notNull(),
  /** Names what was done, such as "medal 3". */
  deed: text().notNull(),
  exp: integer().notNull(),
  /** The same in words for the user. */
  memo: text().notNull(),
  at: now(),
}, table => [
  unique('exp_log_once').on(table.userId, table.deed),
  index('exp_log_by_age').on(table.userId, table.at, table.id),
])

/** Each change of a balance: `users.money` is the sum of a user's rows. */
export const moneyLog = pgTable('money_log', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: userId().notNull(),
  /** Below 0 where money went out. */
  cents: bigint({ mode: 'number' }).notNull(),
  /** The kind of change and what it was about, in words for the user. */
  reason: text().notNull(),
  detail: text().notNull().default(''),
  /** Whose money it was, or who got it. */
  otherUserId: integer().references(() => users.id, { onDelete: 'set null' }),
  at: now(),
}, table => [
  index('money_log_by_age').on(table.userId, table.at, table.id),
  index('money_log_of_other').on(table.otherUserId),
])

/** Balances that users want paid out. The amount has left the balance; it comes back when that is refused. */
export const withdrawals = pgTable('withdrawals', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: userId().notNull(),
  cents: bigint({ mode: 'number' }).notNull(),
  way: text().$type<'wechat' | 'alipay' | 'bank'>().notNull(),
  /** Where it goes, and whose that is. */
  account: text().notNull(),
  holder: text().notNull(),
  state: text().$type<'waiting' | 'paid' | 'refused'>().notNull().default('waiting'),
  at: now(),
}, table => [index('withdrawals_of_user').on(table.userId, table.id)])
