import type { Database } from '../database'
import { and, desc, eq, sql } from 'drizzle-orm'
import { savedRoutes } from '../schema/route'

/** Few at a time: a way across the country has thousands of points. */
const PAGE = 5

/** Letters of all that a user keeps: hundreds of long ways. */
const MOST = 200_000_000

/** Nothing when he has kept too much. */
export async function saveRoute(db: Database, userId: number, data: string): Promise<number | undefined> {
  const [kept] = await db.select({ size: sql<number>`coalesce(sum(octet_length(${savedRoutes.data})), 0)::float` }).from(savedRoutes).where(eq(savedRoutes.userId, userId))
  if (kept!.size > MOST)
    return undefined
  const [added] = await db.insert(savedRoutes).values({ userId, data }).returning({ id: savedRoutes.id })
  return added!.id
}

export function listRoutes(db: Database, userId: number, page = 1) {
  return db.select({ id: savedRoutes.id, data_json: savedRoutes.data })
    .from(savedRoutes)
    .where(eq(savedRoutes.userId, userId))
    .orderBy(desc(savedRoutes.id))
    .limit(PAGE)
    .offset((page - 1) * PAGE)
}

export async function removeRoute(db: Database, userId: number, id: number): Promise<boolean> {
  const gone = await db.delete(savedRoutes).where(and(eq(savedRoutes.id, id), eq(savedRoutes.userId, userId))).returning({ id: savedRoutes.id })
  return gone.length > 0
}
