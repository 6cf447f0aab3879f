import type { Database } from '../database'
import { eq, sql } from 'drizzle-orm'
import { plans } from '../schema/plan'

/** How many plans that everybody can read lead to each city, by its short name. */
export async function countPlansByCity(db: Database): Promise<Map<string, number>> {
  const city = sql<string>`unnest(${plans.cities})`
  const rows = await db.select({ city, count: sql<number>`count(*)::int` }).from(plans).where(eq(plans.showStatus, 'all')).groupBy(city)
  return new Map(rows.map(row => [row.city, row.count]))
}
