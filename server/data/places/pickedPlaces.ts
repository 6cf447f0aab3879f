/*
 * Keeps the places that a user picked, one row for each user and name, as JSON text that is parsed
 * again for the list. Picking a name once more replaces its data and sets its time to now, which
 * moves it up in the list.
 */
import type { PickedPlaceRecord } from '@contract/calls/map/picks'
import type { Database } from '../database'
import { and, desc, eq, ilike, sql } from 'drizzle-orm'
import { pickedPlaces } from '../schema/place'
import { containing } from '../search'

const PAGE = 20

/** Remembers a place that was picked, once. */
export async function logPlace(db: Database, userId: number, name: string, place: object): Promise<void> {
  const data = JSON.stringify(place)
  // The target needs a unique key over userId and name in the table; PostgreSQL refuses the
  // statement without one.
  await db.insert(pickedPlaces).values({ userId, name, data }).onConflictDoUpdate({ target: [pickedPlaces.userId, pickedPlaces.name], set: { data, at: sql`now()` } })
}

export async function listPickedPlaces(db: Database, userId: number, { page = 1, search = '' }: { page?: number, search?: string }) {
  const rows = await db.select({ id: pickedPlaces.id, data: pickedPlaces.data }).from(pickedPlaces).where(and(eq(pickedPlaces.userId, userId), ilike(pickedPlaces.name, containing(search)))).orderBy(desc(pickedPlaces.at), desc(pickedPlaces.id)).limit(PAGE).offset((page - 1) * PAGE)
  return rows.map(({ id, data }) => ({ id, data: JSON.parse(data) as PickedPlaceRecord }))
}

export async function forgetPickedPlace(db: Database, userId: number, id: number): Promise<boolean> {
  return (await db.delete(pickedPlaces).where(and(eq(pickedPlaces.id, id), eq(pickedPlaces.userId, userId))).returning({ id: pickedPlaces.id })).length > 0
}
