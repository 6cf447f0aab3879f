import type { PgColumn, PgTable } from 'drizzle-orm/pg-core'
import type { Database } from './database'
import { eq, sql } from 'drizzle-orm'

/** Whoever does the same at the same time waits until this transaction is through. */
export async function lock(tx: Database, name: string): Promise<void> {
  await tx.execute(sql`select pg_advisory_xact_lock(hashtext(${name}))`)
}

/**
 * Keeps a thing from being removed until this transaction is through; false when it is gone. It comes before all that belongs
 * to the thing: removing goes the same way, and in another order two would wait for each other.
 */
export async function hold(tx: Database, things: PgTable & { id: PgColumn }, id: number): Promise<boolean> {
  const found = await tx.select({ id: things.id }).from(things as PgTable).where(eq(things.id, id)).for('no key update')
  return found.length > 0
}
