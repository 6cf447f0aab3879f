/*
 * Runs the scripts in `migrations` that the database has no record of, in order of name, and
 * records each with its hash. Reading the records, checking them and running the scripts share one
 * transaction, so a failure leaves the database as it was. A recorded script whose text has
 * changed since is refused like an unknown one.
 */
import type { Database } from './type'
import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { sql } from 'drizzle-orm'

const folder = join(import.meta.dirname, 'migrations')

function readMigrations() {
  // Text order is the order of numbers as long as they are padded: `0034` follows `0009`, but `10`
  // would come before `9`.
  return readdirSync(folder).filter(name => name.endsWith('.sql')).sort().map((name) => {
    const script = readFileSync(join(folder, name), 'utf8')
    return { name, script, hash: createHash('sha256').update(script).digest('hex') }
  })
}

/** Where no language is set, PostgreSQL makes databases that take Chinese and don't find it again. */
async function mustHoldChinese(db: Database) {
  const { rows: [row] } = await db.execute(sql`select getdatabaseencoding() as encoding, current_database() as name`)
  if (row?.encoding !== 'UTF8')
    throw new Error(`The database ${row?.name} has the encoding ${row?.encoding}, in which Chinese can't be searched. Make one with UTF8 (createdb --encoding=UTF8 --template=template0 lumatra), and name it in DATABASE_URL. Nothing was changed.`)
}

/** Brings the tables up to date, keeping their rows. Processes that start together wait for each other. */
export async function migrate({ db }: { db: Database }): Promise<void> {
  await db.transaction(async (tx) => {
    // Held until the transaction ends. It has to come first: whoever waited here then reads the
    // records of the one before him and doesn't run the same scripts again.
    await tx.execute(sql`select pg_advisory_xact_lock(71530)`)
    await tx.execute(sql`create table if not exists migrations (name text primary key, hash text not null)`)
    const { rows: done } = await tx.execute(sql`select name, hash from migrations`) as unknown as { rows: { name: string, hash: string }[] }
    // Without records the database is new to the app; throwing here takes back the table just made
    // as well.
    if (!done.length)
      await mustHoldChinese(tx)
    const known = readMigrations()
    const foreign = done.find(({ name, hash }) => !known.some(migration => migration.name === name && migration.hash === hash))
    if (foreign)
      throw new Error(`This database belongs to another version of the app, probably a newer one (${foreign.name}). Start that version, or give this one a place of its own by DATA_DIR or DATABASE_URL. Nothing was changed.`)

    for (const { name, script, hash } of known.filter(migration => !done.some(({ name }) => name === migration.name))) {
      await tx.execute(sql.raw(script))
      await tx.execute(sql`insert into migrations values (${name}, ${hash})`)
    }
  })
}
