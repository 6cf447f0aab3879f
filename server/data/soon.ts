import type { SQL } from 'drizzle-orm'
import type { Database } from './database'
import { is, sql } from 'drizzle-orm'
import { PgTransaction } from 'drizzle-orm/pg-core'

/**
 * Beside what a statement returns: nobody waits until this reaches the disk. For what is no loss when the server crashes, and for what something
 * follows that lasts, as that takes along all that came before. Within a transaction, its end decides for all.
 */
export const soon = (db: Database): { soon?: SQL } => is(db, PgTransaction) ? {} : { soon: sql`set_config('synchronous_commit', 'off', true)` }
