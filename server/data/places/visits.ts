import type { Database } from '../database'
import { eq, sql } from 'drizzle-orm'
import { checkIns, places } from '../schema/place'

interface Visit { location_id: number, score: number, tag_list: string[], content: string, images: string[], visitedAt: Date }

/** Keeps that a user was at a place; nothing when there is no such place. */
export async function checkIn(db: Database, userId: number, { location_id, tag_list, ...visit }: Visit): Promise<number | undefined> {
  if (!await db.$count(places, eq(places.id, location_id)))
    return undefined
  const [row] = await db.insert(checkIns).values({ ...visit, userId, placeId: location_id, tags: tag_list }).returning({ id: checkIns.id })
  return row!.id
}

/** What visitors say of a place most. */
export async function tagsOfPlace(db: Database, placeId: number): Promise<string[]> {
  const { rows } = await db.execute(sql`
    select tag from ${checkIns}, unnest(${checkIns.tags}) as tag
    where ${checkIns.placeId} = ${placeId} group by tag order by count(*) desc, tag limit 12`) as unknown as { rows: { tag: string }[] }
  return rows.map(({ tag }) => tag)
}
