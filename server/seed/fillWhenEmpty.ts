import type { Database } from '../data/database'
import type { Settings } from '../settings'
import { eq, inArray, sql } from 'drizzle-orm'
import { fitsPassword, hashPassword } from '../data/access/passwords'
import { users } from '../data/schema/user'
import { LOCAL_PASSWORD } from '../settings'
import { seedWorld } from './index'
import { readyMobiles } from './people'
import { topUp } from './topUp'

/** The first start fills the database, whole or not at all, and each brings what the app knows of cities; processes that start together wait for each other. */
export async function fillWhenEmpty(db: Database, { readyPassword }: Pick<Settings, 'readyPassword'>): Promise<void> {
  await db.transaction(async (tx) => {
    await tx.execute(sql`select pg_advisory_xact_lock(71531)`)
    if (await tx.$count(users) === 0)
      await seedWorld(tx)
    await topUp(tx)
    await openReadyAccounts(tx, readyPassword)
  })
}

/** The ready accounts open by the password of the settings. Without one they are closed, so that none stays open by the password that everybody knows. */
async function openReadyAccounts(db: Database, password: string) {
  for (const { id, passwordHash } of await db.select().from(users).where(inArray(users.mobile, readyMobiles))) {
    const opensBy = (password: string) => passwordHash !== null && fitsPassword(password, passwordHash)
    // The known password is for closed accounts alone: somebody may have chosen his own meanwhile.
    const differs = password === LOCAL_PASSWORD ? passwordHash === null : password ? !await opensBy(password) : await opensBy(LOCAL_PASSWORD)
    if (differs)
      await db.update(users).set({ passwordHash: password ? await hashPassword(password) : null }).where(eq(users.id, id))
  }
}
