import type { Connection } from '../data/database'
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import process from 'node:process'
import { setTimeout as sleep } from 'node:timers/promises'
import { sql } from 'drizzle-orm'
import { connect, embed } from '../data/database'
import { lockFolder } from '../data/lockFolder'
import { migrate, schemaVersion } from '../data/migrate'

const folder = '.cache/databases'

async function makeImage(file: string) {
  const connection = await embed()
  await migrate(connection)
  // Whoever opens the image has nothing to recover then.
  await connection.run('checkpoint')
  const image = await connection.snapshot()
  await connection.close()
  writeFileSync(`${file}.new`, Buffer.from(await image.arrayBuffer()))
  renameSync(`${file}.new`, file)
}

/** Setting up an embedded database takes seconds: one test process does it for each form of the tables, the others wait. */
async function openEmbedded(): Promise<Connection> {
  const file = `${folder}/${schemaVersion()}.tar`
  mkdirSync(folder, { recursive: true })
  while (!existsSync(file)) {
    const unlock = tryLock()
    if (unlock)
      await makeImage(file).finally(unlock)
    else
      await sleep(100)
  }
  return embed(undefined, new Blob([readFileSync(file)]))
}

function tryLock() {
  try {
    return lockFolder(folder)
  }
  catch {
    return undefined
  }
}

/** On a PostgreSQL server, each test process has a database of its own. */
async function openOnServer(url: string): Promise<Connection> {
  const name = `lumatra_test_${process.env.VITEST_POOL_ID ?? 0}`
  const server = connect(url)
  await server.run(`drop database if exists ${name} with (force)`)
  await server.run(`create database ${name}`)
  await server.close()
  const own = new URL(url)
  own.pathname = name
  const connection = connect(own.href)
  await migrate(connection)
  return connection
}

let shared: Promise<Connection> | undefined

/** One database a test process, emptied for whoever asks next. */
export async function freshDatabase(): Promise<Connection> {
  if (!shared)
    return shared = process.env.DATABASE_URL ? openOnServer(process.env.DATABASE_URL) : openEmbedded()
  const connection = await shared
  const { rows } = await connection.db.execute(sql`
    select string_agg(format('%I', tablename), ', ') as names from pg_tables
    where schemaname = 'public' and tablename <> 'migrations'`) as unknown as { rows: { names: string }[] }
  await connection.run(`truncate ${rows[0]!.names} restart identity cascade`)
  return connection
}
