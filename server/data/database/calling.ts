import type { PGlite } from '@electric-sql/pglite'
import type { Database } from './type'
import { sql } from 'drizzle-orm'
import { Client } from 'pg'

// How the processes of this server tell each other what has happened. The database carries it, so that nothing else has to run.
// It makes commits wait for each other: a larger site lets a broker do the work of these functions.

const CHANNEL = 'lumatra'
const CHECK_EVERY = 10_000

/** Says a short word to all processes, once the transaction is through. */
export async function callOut(tx: Database, word: string): Promise<void> {
  await tx.execute(sql`select pg_notify(${CHANNEL}, ${word})`)
}

export interface Listener {
  hear: (word: string) => void
  /** The line stands, for the first time or again: what was said before has gone unheard. */
  ready: () => void
}

/** Begins to listen, and answers how to end it. */
export type Listen = (listener: Listener) => () => Promise<void>

/** On a PostgreSQL server, by a connection of its own, which is made anew whenever it breaks. */
export function listenOn(url: string): Listen {
  return ({ hear, ready }) => {
    let client: Client
    let isOver = false

    async function connect() {
      client = new Client({ connectionString: url, connectionTimeoutMillis: CHECK_EVERY, query_timeout: CHECK_EVERY })
      client.on('notification', ({ payload = '' }) => hear(payload))
      // An end follows each error.
      client.on('error', () => {})
      client.on('end', () => isOver || setTimeout(connect, 1000).unref())
      await client.connect()
        .then(() => client.query(`listen ${CHANNEL}`))
        .then(ready)
        .catch(() => client.end())
    }

    // A line can break without a sound.
    const checking = setInterval(() => client.query('select 1').catch(() => client.end()), CHECK_EVERY).unref()
    void connect()
    return async () => {
      isOver = true
      clearInterval(checking)
      await client.end()
    }
  }
}

/** The embedded database has a single connection, which everybody listens on. */
export function listenWithin(client: PGlite): Listen {
  return ({ hear, ready }) => {
    const listening = client.listen(CHANNEL, hear)
    void listening.then(ready)
    return async () => (await listening)()
  }
}
