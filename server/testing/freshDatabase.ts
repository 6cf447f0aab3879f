import type { Connection } from '../data/database'
import process from 'node:process'
import { sql } from 'drizzle-orm'
import { connect, embed } from '../data/database'
import { migrate } from '../data/database/migrate'
import { ownDatabase } from './ownDatabase'

async function open() {
  const url = process.env.DATABASE_URL
  const connection = url ? connect(await ownDatabase(url, `lumatra_test_${process.env.VITEST_POOL_ID ?? 0}`)) : await embed()
  await migrate(connection)
  return connection
}

let shared: Promise<Connection> | undefined

/** What still asks the database, such as a page of the test before, and ends first. */
export const beforeEmptying = new Set<() => Promise<void>>()

/** One database a test process, emptied for whoever asks next. */
export async function freshDatabase(): Promise<Connection> {
  if (!shared)
    return shared = open()
  const connection = await shared
  for (const leave of beforeEmptying)
    await leave()
  const { rows } = await connection.db.execute(sql`
    select string_agg(format('%I', tablename), ', ') as names from pg_tables
    where schemaname = 'public' and tablename <> 'migrations'`) as unknown as { rows: { names: string }[] }
  await connection.run(`truncate ${rows[0]!.names} restart identity cascade`)
  // What the server remembers of a database belongs to the object; ids begin anew, so the memory must too.
  return { ...connection, db: Object.create(connection.db) }
}
