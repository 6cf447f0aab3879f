/*
 * Tries `once` with real callbacks: `add` stores a place, so the number of places tells how often
 * something was done. All tests share one database with users 1 and 2, and so each takes a key of
 * its own or compares counts before and after.
 */
import type { Database } from './database'
import { beforeAll, expect, it } from 'vitest'
import { freshDatabase } from '../testing/freshDatabase'
import { once } from './once'
import { places } from './schema/place'
import { users } from './schema/user'

let db: Database
beforeAll(async () => {
  db = (await freshDatabase()).db
  await db.insert(users).values([{ nickname: '小满' }, { nickname: '大熊' }])
})

const spot = { name: '码头', city: '杭州市', latitude: 30, longitude: 120 }
const add = async (tx: Database) => (await tx.insert(places).values(spot).returning({ id: places.id }))[0]!.id
/**
 * Stands where a callback must not run: if it does, `once` rejects and the test fails.
 */
const fail = async () => Promise.reject(new Error('not changed'))
const sent = { userId: 1, kind: 'place', key: 'a0000001', content: spot }

it('does what was sent twice once, also at the same time, and answers the same', async () => {
  // Whichever call gets the key's row in runs `add`; the others find the same digest there and
  // answer the stored id.
  const ids = await Promise.all([1, 2, 3].map(() => once(db, sent, add, fail)))
  expect(new Set([...ids, await once(db, sent, add, fail)])).toEqual(new Set([ids[0]]))
  expect(await db.$count(places)).toBe(1)
})

// A row is known by user, kind and key together, so one of them changed is enough for a new start,
// though the content stays the same.
it.each([
  ['another user', { ...sent, userId: 2 }],
  ['another key', { ...sent, key: 'a0000002' }],
  ['another kind of thing', { ...sent, kind: 'post' }],
  ['no key', { ...sent, key: undefined }],
])('does it again for %s', async (_, other) => {
  const before = await db.$count(places)
  await once(db, other, add, fail)
  expect(await db.$count(places)).toBe(before + 1)
})

// A refusal deletes the key's row and a fault rolls it back. If either left it behind, the last
// call would not reach `add`.
it('tries again after a refusal or a fault', async () => {
  const key = 'a0000009'
  expect(await once<number | undefined>(db, { ...sent, key }, async () => undefined, fail)).toBeUndefined()
  await expect(once(db, { ...sent, key }, async () => Promise.reject(new Error('broken')), fail)).rejects.toThrow('broken')
  expect(await once(db, { ...sent, key }, add, fail)).toBeGreaterThan(0)
})

it('changes the first one where something else comes under its key, and knows it also after a refusal', async () => {
  const key = 'a0000010'
  const first = await once(db, { ...sent, key }, add, fail)
  const changes: (number | undefined)[] = []
  const change = async (_: Database, id: number | undefined) => {
    changes.push(id)
    return changes.length > 1 ? undefined : id
  }
  // The first 渡口 differs from `spot`, so `change` runs and its digest is kept. The second matches
  // and calls nothing. 桥 is refused, which keeps the digest of 渡口, so the second 桥 asks again:
  // three calls in all.
  for (const content of ['渡口', '渡口', '桥', '桥'])
    await once(db, { ...sent, key, content }, fail, change)
  expect(changes).toEqual([first, first, first])
  expect(await once(db, { ...sent, key, content: '渡口' }, fail, fail)).toBe(first)
})
