import process from 'node:process'
import { Pool } from 'pg'
import { settings } from '../server/settings'
import { benchChat } from './bench/chat'
import { benchLists } from './bench/lists'
import { benchSaves } from './bench/saves'
import { withServers } from './bench/servers'

// How fast the server is: reads and saves of a heavy plan, and messages, on the embedded database and, with DATABASE_URL set, on that server.
// There, every list of a grown world follows. `npm run bench -- lists` runs the lists alone.

const { databaseUrl, processes } = settings

/** Runs something in a database of its own, which is dropped afterwards. */
async function withDatabase(work: (url: string) => Promise<void>) {
  const name = 'lumatra_bench'
  const admin = new Pool({ connectionString: databaseUrl, max: 1 })
  await admin.query(`drop database if exists ${name} with (force)`)
  await admin.query(`create database ${name}`)
  try {
    const own = new URL(databaseUrl)
    own.pathname = name
    await work(own.href)
  }
  finally {
    await admin.query(`drop database ${name} with (force)`)
    await admin.end()
  }
}

if (process.argv[2] !== 'lists') {
  console.log('\nEmbedded database')
  await withServers('', 1, benchSaves)
  await withServers('', 1, benchChat)
  if (databaseUrl) {
    console.log(`\nPostgreSQL server, ${processes} processes`)
    await withDatabase(url => withServers(url, processes, benchSaves))
    await withDatabase(url => withServers(url, processes, benchChat))
  }
}
if (databaseUrl)
  await withDatabase(benchLists)
else
  console.log('\nThe lists of a grown world need a PostgreSQL server: node scripts/postgres.mjs npm run bench')
