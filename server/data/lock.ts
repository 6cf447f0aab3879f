import type { Database } from './database'
import { sql } from 'drizzle-orm'

/** Whoever does the same at the same time waits until this transaction is through. */
<<<<<<<< HEAD:server/data/lock.ts
export async function lock(tx: Database, name: string): Promise<void> {
  await tx.execute(sql`select pg_advisory_xact_lock(hashtext(${name}))`)
========
export async function lockDeed(tx: Database, deed: string): Promise<void> {
  await tx.execute(sql`select pg_advisory_xact_lock(hashtext(${deed}))`)
>>>>>>>> 2fe0e2c (Uploads leave the database the disk's last room, and locks and orders have names that say what they do):server/data/lockDeed.ts
}
