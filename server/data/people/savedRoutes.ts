import type { Database } from '../database'
import { and, desc, eq } from 'drizzle-orm'
import { savedRoutes } from '../schema/route'

/** Few at a time: a way across the country has thousands of points. */
const PAGE = 5

export async function saveRoute(db: Database, userId: number, data: string): Promise<number> {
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
