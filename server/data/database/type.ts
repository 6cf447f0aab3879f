import type { PgDatabase } from 'drizzle-orm/pg-core'

/** A database, or a transaction in one. */
export type Database = PgDatabase<any, any, any>
