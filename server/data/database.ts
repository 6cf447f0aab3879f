import type { PgDatabase } from 'drizzle-orm/pg-core'
import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { drizzle as drizzlePg } from 'drizzle-orm/node-postgres'
import { drizzle as drizzleLite } from 'drizzle-orm/pglite'
import { Pool } from 'pg'
import { lockFolder } from './lockFolder'
import { migrate } from './migrate'
import { createPglite } from './pglite'

export type Database = PgDatabase<any, any, any>

export interface Connection {
  db: Database
  /** Runs a whole script of statements. */
  run: (script: string) => Promise<void>
  close: () => Promise<void>
}

const casing = 'snake_case'

/** A PostgreSQL server, shared with other processes of ours. */
export function connect(url: string): Connection {
  const pool = new Pool({ connectionString: url, max: 16 })
  // An idle connection that breaks is replaced by the pool; without a listener it would end the process.
  pool.on('error', error => console.error('Database connection lost:', error.message))
  return {
    db: drizzlePg(pool, { casing }),
    run: async script => void await pool.query(script),
    close: () => pool.end(),
  }
}

/** The embedded database: in a folder, or in memory alone. */
export async function embed(folder?: string, snapshot?: Blob): Promise<Connection & { snapshot: () => Promise<Blob> }> {
  const client = await createPglite(folder, snapshot)
  return {
    db: drizzleLite(client, { casing }),
    run: async script => void await client.exec(script),
    close: () => client.close(),
    snapshot: () => client.dumpDataDir('none'),
  }
}

/** The database that the settings name, with its tables up to date. */
export async function openDatabase({ databaseUrl, dataFolder }: { databaseUrl: string, dataFolder: string }): Promise<Connection> {
  if (databaseUrl) {
    const connection = connect(databaseUrl)
    await migrate(connection)
    return connection
  }
  mkdirSync(dataFolder, { recursive: true })
  const unlock = lockFolder(dataFolder)
  const connection = await embed(join(dataFolder, 'database'))
  await migrate(connection)
  return { ...connection, close: () => connection.close().finally(unlock) }
}
