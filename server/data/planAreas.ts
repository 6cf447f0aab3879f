import type { Database } from './database'
import type { Reader } from './plansRights'
import { and, eq, sql } from 'drizzle-orm'
import { mayRead } from './plansRights'
import { plans } from './schema/plan'

/** How many plans that everybody can read lead to each city, by its short name. */
export async function countPlansByCity(db: Database): Promise<Map<string, number>> {
  const city = sql<string>`unnest(${plans.cities})`
  const rows = await db.select({ city, count: sql<number>`count(*)::int` }).from(plans).where(eq(plans.showStatus, 'all')).groupBy(city)
  return new Map(rows.map(row => [row.city, row.count]))
}

/** The cities of a plan, and the names of its places in one text; nothing for whoever may not read it. */
export async function readTheme(db: Database, me: Reader, planId: number) {
  const [theme] = await db.select({ cities: plans.cities, keywords: plans.keywords }).from(plans).where(and(eq(plans.id, planId), mayRead(me)))
  return theme
}
