import type { Connection } from '../data/database'
import process from 'node:process'
import { sql } from 'drizzle-orm'
import { connect, embed } from '../data/database'
import { migrate } from '../data/database/migrate'

/** On a PostgreSQL server, each test process has a database of its own. */
async function openOnServer(url: string): Promise<Connection> {
  const name = `lumatra_test_${process.env.VITEST_POOL_ID ?? 0}`
  const server = connect(url)
  await server.run(`drop database if exists ${name} with (force)`)
  await server.run(`create database ${name}`)
  await server.close()
  const own = new URL(url)
  own.pathname = name
  return connect(own.href)
}

async function open() {
  const connection = await (process.env.DATABASE_URL ? openOnServer(process.env.DATABASE_URL) : embed())
  await migrate(connection)
  return connection
}

let shared: Promise<Connection> | undefined

/** One database a test process, emptied for whoever asks next. */
export async function freshDatabase(): Promise<Connection> {
  if (!shared)
    return shared = open()
  const connection = await shared
  const { rows } = await connection.db.execute(sql`
    select string_agg(format('%I', tablename), ', ') as names from pg_tables
    where schemaname = 'public' and tablename <> 'migrations'`) as unknown as { rows: { names: string }[] }
  await connection.run(`truncate ${rows[0]!.names} restart identity cascade`)
  // What the server remembers of a database belongs to the object; ids begin anew, so the memory must too.
  return { ...connection, db: Object.create(connection.db) }
}
