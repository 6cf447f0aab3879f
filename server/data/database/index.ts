import type { PoolConfig } from 'pg'
import type { Listen } from './calling'
import type { Database } from './type'
import { chmod, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { drizzle } from 'drizzle-orm/node-postgres'
import { Pool } from 'pg'
import { roomForRecords } from '../uploads/diskRoom'
import { listenOn, listenWithin } from './calling'
import { LastingFiles } from './lastingFiles'
import { lockFolder } from './lockFolder.mjs'
import { migrate } from './migrate'
import { whenReachable } from './patience'
import { createPglite, PgliteConnection } from './pglite'
import { PreparingClient, ServerClient } from './preparingClient'

export type { Database }

export interface Connection {
  db: Database
  /** Runs a whole script of statements. */
  run: (script: string) => Promise<void>
  listen: Listen
  /** To be called when a new database has its first content: from then on, all that is confirmed lasts. */
  finish: () => Promise<void>
  close: () => Promise<void>
}

const options = { casing: 'snake_case' } as const

function over(pool: Pool, listen: Listen): Connection {
  const db: Database = drizzle(pool, options)
  // The driver's own way keeps a connection for ever when the very first step of a transaction fails on it.
  db.transaction = async (work, config) => {
    const client = await pool.connect()
    return drizzle(client, options).transaction(work, config).finally(() => client.release())
  }
  return {
    db,
    run: async script => void await pool.query(script),
    listen,
    finish: async () => {},
    close: () => pool.end(),
  }
}

/** A PostgreSQL server, shared with other processes of ours. */
export function connect(url: string): Connection {
  // Queries that take seconds are worth compiling first; ours take milliseconds, and would wait for it.
  const pool = new Pool({ connectionString: url, max: 8, Client: ServerClient, options: '-c jit=off' })
  // Connections break, idle or in the middle of something, and the pool makes new ones; an error that nobody listens to would end the process.
  pool.on('error', () => {})
  pool.on('connect', client => client.on('error', error => console.error('Database connection lost:', error.message)))
  return over(pool, listenOn(url))
}

/** The embedded database: in a folder, or in memory alone. It has one connection, through the same driver. */
export async function embed(folder?: string): Promise<Connection> {
  const files = folder ? new LastingFiles(folder) : undefined
  const client = await createPglite(files)
  const connection = over(new Pool({ connection: new PgliteConnection(client), Client: PreparingClient, max: 1, idleTimeoutMillis: 0 } as PoolConfig), listenWithin(client))

  async function finish() {
    if (!files?.isNew)
      return
    await tidy(connection)
    await files.finish()
  }
  return { ...connection, finish, close: () => finish().then(connection.close).then(() => client.close()) }
}

const TIDY_EVERY = 5 * 60_000

/** What a PostgreSQL server does by itself: makes room from old versions of rows, and shortens its log. Without it, every save would stay in the folder. */
async function tidy({ db, run }: Connection) {
  await run('vacuum')
  // Everybody waits while a large table is looked at: one at a time, and those alone that have changed by a tenth.
  const { rows } = await db.execute(`select relname as name from pg_stat_user_tables where n_mod_since_analyze > 50 + n_live_tup / 10`)
  for (const { name } of rows)
    await run(`analyze "${name}"`)
  await run('checkpoint')
}

async function openFolder(folder: string): Promise<Connection> {
  const unlock = await lockFolder(folder)
  const database = join(folder, 'database')
  const connection = await embed(database).catch(async (error) => {
    // On a full disk, it has no words for what it lacks.
    await roomForRecords({ databaseUrl: '', dataFolder: folder })
    throw new Error(`The database in ${database} can't be opened (${error.message}). Nothing was deleted. If a backup is being put back, start again when that is done. If the folder is damaged, put one back, or move it away to begin anew.`)
  })
  // It makes files that every user of this machine could read and change. A group that was let in alone, to make backups, stays in.
  if ((await stat(database)).mode & 0o007)
    await chmod(database, 0o700).catch(() => {})
  const tidying = setInterval(() => tidy(connection).catch(console.error), TIDY_EVERY).unref()

  async function close() {
    clearInterval(tidying)
    await connection.close().finally(unlock)
  }
  return { ...connection, close }
}

/** The database that the settings name, with its tables up to date, and with whatever else has to be there first. */
export async function openDatabase({ databaseUrl, dataFolder }: { databaseUrl: string, dataFolder: string }, fill = async (_: Database) => {}): Promise<Connection> {
  const connection = databaseUrl ? connect(databaseUrl) : await openFolder(dataFolder)
  try {
    await whenReachable(() => migrate(connection))
    await whenReachable(() => fill(connection.db))
    await connection.finish()
    return connection
  }
  catch (error) {
    await connection.close()
    throw error
  }
}

/** A query that is prepared once for each database. */
export function prepared<Query>(prepare: (db: Database) => Query): (db: Database) => Query {
  const queries = new WeakMap<Database, Query>()
  return (db) => {
    const query = queries.get(db) ?? prepare(db)
    queries.set(db, query)
    return query
  }
}
