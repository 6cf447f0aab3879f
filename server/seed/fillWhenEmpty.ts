import type { Database } from '../data/database'
import type { Settings } from '../settings'
import { randomUUID } from 'node:crypto'
import { sql } from 'drizzle-orm'
import { hashPassword } from '../data/passwords'
import { users } from '../data/schema/user'
import { seedWorld } from './index'

/** The first start fills the database, whole or not at all; processes that start together wait for each other. */
export async function fillWhenEmpty(db: Database, { readyPassword }: Settings): Promise<void> {
  await db.transaction(async (tx) => {
    await tx.execute(sql`select pg_advisory_xact_lock(71531)`)
    if (await tx.$count(users) === 0)
      await seedWorld(tx, await hashPassword(readyPassword || randomUUID()))
  })
}
