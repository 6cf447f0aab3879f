import type { PgDatabase } from 'drizzle-orm/pg-core'

export type Database = PgDatabase<any, any, any>
