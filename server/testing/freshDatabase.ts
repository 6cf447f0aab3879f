import type { Connection } from '../data/database'
import { sql } from 'drizzle-orm'
import { embed } from '../data/database'
import { migrate } from '../data/migrate'

let shared: Promise<Connection> | undefined

async function open() {
  const connection = await embed()
  await migrate(connection)
  return connection
}

/** One database a test process, emptied for whoever asks next. */
export async function freshDatabase(): Promise<Connection> {
  if (!shared)
    return shared = open()
  const connection = await shared
  const { rows } = await connection.db.execute(sql`select string_agg(format('%I', tablename), ', ') as names from pg_tables where schemaname = 'public' and tablename <> 'migrations'`) as unknown as { rows: { names: string }[] }
  await connection.run(`truncate ${rows[0]!.names} restart identity cascade`)
  return connection
}
