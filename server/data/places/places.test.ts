/*
 * Checks that taking back a place waits for a check-in whose transaction is still open, and then
 * leaves the place standing.
 */
import process from 'node:process'
import { setTimeout as pause } from 'node:timers/promises'
import { expect, it } from 'vitest'
import { freshDatabase } from '../../testing/freshDatabase'
import { checkIns } from '../schema/place'
import { users } from '../schema/user'
import { addPlace, takeBackPlaces } from './places'
import { checkIn } from './visits'

it.runIf(process.env.DATABASE_URL)('a place stays for whoever says that he was there while it is taken back', async () => {
  const { db } = await freshDatabase()
  const [author, guest] = (await db.insert(users).values([{}, {}]).returning()).map(({ id }) => id) as [number, number]
  const location_id = await addPlace(db, { name: '茶摊', latitude: 30, longitude: 120, addedBy: author })
  let taking: Promise<unknown> | undefined
  await db.transaction(async (tx) => {
    await checkIn(tx, guest, { location_id, score: 5, tag_list: [], content: '好茶', images: [], visitedAt: new Date() })
    // Not awaited here: it waits for this very transaction to end, so awaiting it inside would
    // block both.
    taking = takeBackPlaces(db, author, location_id)
    // Gives takeBackPlaces time to reach the held row before the commit.
    await pause(300)
  })
  expect([await taking, await db.$count(checkIns)]).toEqual([false, 1])
})
