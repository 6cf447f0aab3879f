import type { Database } from '../data/database'
import type { Settings } from '../settings'
import { and, eq, inArray, isNotNull, or, sql } from 'drizzle-orm'
import { fitsPassword, hashPassword } from '../data/access/passwords'
import { closeSessions } from '../data/access/tokens'
import { expLog } from '../data/schema/ledger'
import { users } from '../data/schema/user'
import { readyMobiles } from './people'
import { topUp } from './topUp'

/** The first start fills the database, whole or not at all, and each brings what the app knows of cities; processes that start together wait for each other. */
export async function fillWhenEmpty(db: Database, { readyPassword }: Pick<Settings, 'readyPassword'>): Promise<void> {
  await db.transaction(async (tx) => {
    await tx.execute(sql`select pg_advisory_xact_lock(71531)`)
    if (await tx.$count(users) === 0) {
      // Its plans take a while to put together.
      const { seedWorld } = await import('./index')
      await seedWorld(tx)
    }
    await topUp(tx)
    await openReadyAccounts(tx, readyPassword)
  })
}

/**
 * Each start sets the password of the settings, or none: nobody can choose his own. Whoever came in by another one has to sign in again.
 * A ready account keeps its password when it gets another number; whoever joins by the one that it had has none.
 */
async function openReadyAccounts(db: Database, password: string) {
  const isFirst = sql`exists (select 1 from ${expLog} as gain where gain.user_id = ${sql`${users.id}`} and gain.deed = 'opening' offset 0)`
  const accounts = await db.select().from(users).where(or(and(inArray(users.mobile, readyMobiles), isFirst), isNotNull(users.passwordHash)))
  for (const { id, passwordHash } of accounts) {
    const isSet = password ? passwordHash !== null && await fitsPassword(password, passwordHash) : passwordHash === null
    if (isSet)
      continue
    await db.update(users).set({ passwordHash: password ? await hashPassword(password) : null }).where(eq(users.id, id))
    await closeSessions(db, id)
  }
}
