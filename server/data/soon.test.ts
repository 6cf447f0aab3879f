/*
 * Checks that counting a try through mayTry leaves synchronous_commit on for whatever follows,
 * both outside a transaction and for the rest of one it was called in.
 */
import { expect, it } from 'vitest'
import { freshDatabase } from '../testing/freshDatabase'
import { mayTry } from './access/attempts'

it('what is counted on the way keeps nothing else from reaching the disk at once', async () => {
  const { db } = await freshDatabase()
  const waits = async (of: typeof db) => (await of.execute('show synchronous_commit')).rows
  await mayTry(db, 'a try', 1, 60)
  expect(await waits(db)).toEqual([{ synchronous_commit: 'on' }])
  await db.transaction(async (tx) => {
    await mayTry(tx, 'a try', 1, 60)
    expect(await waits(tx)).toEqual([{ synchronous_commit: 'on' }])
  })
})
