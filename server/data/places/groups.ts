/*
 * Reads a group of sights, and cuts one page of its places out of the ids that the group keeps.
 */
import type { PlaceRecord } from '@contract/records/place'
import type { Database } from '../database'
import { eq } from 'drizzle-orm'
import { placeGroups } from '../schema/city'
import { readPlaces } from './places'

const PAGE = 20

export async function readGroup(db: Database, id: number) {
  const [group] = await db.select().from(placeGroups).where(eq(placeGroups.id, id))
  return group
}

export async function placesOfGroup(db: Database, id: number, page = 1): Promise<PlaceRecord[]> {
  const group = await readGroup(db, id)
  // Page 2 is slice(20, 40); an unknown group gives an empty list.
  return readPlaces(db, group?.places.slice((page - 1) * PAGE, page * PAGE) ?? [])
}
