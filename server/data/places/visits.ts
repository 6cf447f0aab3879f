import type { Database } from '../database'
import { and, eq, sql } from 'drizzle-orm'
import { checkIns, places } from '../schema/place'

interface Visit { location_id: number, score: number, tag_list: string[], content: string, images: string[], visitedAt: Date }

/** Keeps that a user was at a place; nothing when there is no such place. Sent again, because an answer was lost, a visit stays one. */
export async function checkIn(db: Database, userId: number, { location_id: placeId, tag_list: tags, ...visit }: Visit): Promise<number | undefined> {
  if (!await db.$count(places, eq(places.id, placeId)))
    return undefined
  return db.transaction(async (tx) => {
    await tx.execute(sql`select pg_advisory_xact_lock(hashtext(${`visits of ${userId}`}))`)
    const same = and(eq(checkIns.userId, userId), eq(checkIns.placeId, placeId), eq(checkIns.visitedAt, visit.visitedAt))
    const [known] = await tx.update(checkIns).set({ ...visit, tags }).where(same).returning({ id: checkIns.id })
    const [row] = known ? [known] : await tx.insert(checkIns).values({ ...visit, userId, placeId, tags }).returning({ id: checkIns.id })
    return row!.id
  })
}

/** What visitors say of a place most. */
export async function tagsOfPlace(db: Database, placeId: number): Promise<string[]> {
  const { rows } = await db.execute(sql`
    select tag from ${checkIns}, unnest(${checkIns.tags}) as tag
    where ${checkIns.placeId} = ${placeId} group by tag order by count(*) desc, tag limit 12`) as unknown as { rows: { tag: string }[] }
  return rows.map(({ tag }) => tag)
}
