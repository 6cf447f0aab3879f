import type { Database } from '../data/database'
import type { Settings } from '../settings'
import { randomUUID } from 'node:crypto'
import { eq, inArray, sql } from 'drizzle-orm'
import { fitsPassword, hashPassword } from '../data/access/passwords'
import { users } from '../data/schema/user'
import { LOCAL_PASSWORD } from '../settings'
import { seedWorld } from './index'
import { people } from './people'

/** The first start fills the database, whole or not at all; processes that start together wait for each other. */
export async function fillWhenEmpty(db: Database, { readyPassword }: Pick<Settings, 'readyPassword'>): Promise<void> {
  await db.transaction(async (tx) => {
    await tx.execute(sql`select pg_advisory_xact_lock(71531)`)
    const newHash = () => hashPassword(readyPassword || randomUUID())
    if (await tx.$count(users) === 0)
      await seedWorld(tx, await newHash())
    else if (readyPassword !== LOCAL_PASSWORD)
      await replaceLocalPassword(tx, newHash)
  })
}

/** Who tried the app alone first and then lets others in leaves no password behind that everybody knows. */
async function replaceLocalPassword(db: Database, newHash: () => Promise<string>) {
  const mobiles = people.flatMap(({ mobile }) => mobile ?? [])
  for (const { id, passwordHash } of await db.select().from(users).where(inArray(users.mobile, mobiles))) {
    if (passwordHash && await fitsPassword(LOCAL_PASSWORD, passwordHash))
      await db.update(users).set({ passwordHash: await newHash() }).where(eq(users.id, id))
  }
}
