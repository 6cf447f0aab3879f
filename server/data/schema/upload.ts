import { sql } from 'drizzle-orm'
import { index, integer, pgTable, text, timestamp } from 'drizzle-orm/pg-core'
import { now } from './columns'
import { users } from './user'

/** Rights to upload one file each; used up by the upload, void after an hour. */
export const uploadKeys = pgTable('upload_keys', {
  sessionHash: text().primaryKey(),
  secretId: text().notNull(),
  secretKey: text().notNull(),
  /** The one object that may be written. */
  objectKey: text().notNull(),
  userId: integer().notNull().references(() => users.id, { onDelete: 'cascade' }),
  createdAt: now(),
}, table => [index('upload_keys_by_age').on(table.createdAt)])

/** Whose each uploaded file is, by its key in the object store. */
export const uploads = pgTable('uploads', {
  objectKey: text().primaryKey(),
  userId: integer().notNull().references(() => users.id, { onDelete: 'cascade' }),
  /** In bytes, as far as this server has seen it. */
  size: integer().notNull().default(0),
  createdAt: now(),
  /** When the file is taken away, unless a record shows it by then; empty while one does. */
  goesAt: timestamp({ withTimezone: true }).default(sql`now() + interval '30 days'`),
}, table => [index('uploads_of_user').on(table.userId)])
