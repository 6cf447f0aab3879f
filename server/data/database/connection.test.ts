/*
 * Checks how connections behave when the PostgreSQL server cuts them, starts late or has an
 * unsuitable encoding. Those tests need a real server, named by DATABASE_URL, and are skipped
 * without one; the last only sorts error codes and runs everywhere. Cases that need a database of
 * their own get its address from `ownDatabase`.
 */
import type { AddressInfo } from 'node:net'
import { once } from 'node:events'
import { createServer, connect as dial } from 'node:net'
import process from 'node:process'
import { setTimeout as pause } from 'node:timers/promises'
import { sql } from 'drizzle-orm'
import { describe, expect, it } from 'vitest'
import { connect, openDatabase } from '.'
import { ownDatabase } from '../../testing/ownDatabase'
import { isUnreachable } from './patience'

const server = process.env.DATABASE_URL

describe.runIf(server)('a PostgreSQL server that goes away', () => {
  it('is found again by those whose connections it cut', async () => {
    const { db, close } = connect(server!)
    const admin = connect(server!)
    await expect(db.transaction(async (tx) => {
      const { rows } = await tx.execute(sql`select pg_backend_pid() as pid`) as unknown as { rows: { pid: number }[] }
      // The second pool does the cutting, as the first has to sit idle inside its transaction.
      await admin.db.execute(sql`select pg_terminate_backend(${rows[0]!.pid})`)
      // The news arrives while no query waits for an answer.
      await pause(50)
      await tx.execute(sql`select 1`)
    })).rejects.toThrow('Failed query')

    // More than there are connections: each comes back, even from a transaction that couldn't begin.
    for (let i = 0; i < 10; i++)
      await expect(db.transaction(async () => {}, { isolationLevel: 'none' as never })).rejects.toThrow('begin')
    // The pool holds 8 clients and ten transactions have failed: had each kept its client, this
    // one would wait for ever.
    await expect(db.transaction(async tx => tx.execute(sql`select 1`))).resolves.toBeDefined()
    await Promise.all([close(), admin.close()])
  })

  it('is waited for by those who start before it', async () => {
    const url = new URL(await ownDatabase(server!, 'lumatra_late'))
    const { hostname, port } = url
    // A relay in front of the real server, so that the test can shut the way to it. `URL` gives an
    // empty port when none is named, hence 5432.
    const door = createServer(socket => socket.pipe(dial(Number(port || 5432), hostname)).pipe(socket))
    await once(door.listen(0, '127.0.0.1'), 'listening')
    url.port = String((door.address() as AddressInfo).port)
    url.hostname = '127.0.0.1'
    // Listening once was only to get a free port; until the door opens again there, connections
    // are refused.
    door.close()

    const opening = openDatabase({ databaseUrl: url.href, dataFolder: '' })
    await pause(200)
    door.listen(Number(url.port), '127.0.0.1')
    const { close } = await opening
    await close()
    door.close()
  })
})

it.runIf(server)('a new database that can\'t be searched for Chinese is refused, and stays empty', async () => {
  const databaseUrl = await ownDatabase(server!, 'lumatra_ascii', 'encoding SQL_ASCII lc_collate \'C\' lc_ctype \'C\' template template0')
  // The second round would show if the first had left something behind that lets a later start
  // through.
  for (let i = 0; i < 2; i++)
    await expect(openDatabase({ databaseUrl, dataFolder: '' })).rejects.toThrow('--encoding=UTF8')
})

it('nobody waits for a server that is there, but doesn\'t understand him', () => {
  // Both codes are of class 08, so the class alone can't decide.
  expect(['08006', '08P01'].map(code => isUnreachable(Object.assign(new Error('no'), { code })))).toEqual([true, false])
})
