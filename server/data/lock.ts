import type { Database } from './database'
import { sql } from 'drizzle-orm'

/** Whoever does the same at the same time waits until this transaction is through. */
export async function lock(tx: Database, name: string): Promise<void> {
  await tx.execute(sql`select pg_advisory_xact_lock(hashtext(${name}))`)
}
