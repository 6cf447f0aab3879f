import type { Database } from '../database'
import { eq, sql } from 'drizzle-orm'
import { plans } from '../schema/plan'

const FRESH = 60_000

const counted = new WeakMap<Database, { at: number, counts: Map<string, number> }>()

async function count(db: Database) {
  const city = sql<string>`unnest(${plans.cities})`
  const rows = await db.select({ city, count: sql<number>`count(*)::int` }).from(plans).where(eq(plans.showStatus, 'all')).groupBy(city)
  return new Map(rows.map(row => [row.city, row.count]))
}

/** How many plans that everybody can read lead to each city, by its short name. All plans are counted for that: once a minute, while the last figures serve. */
export async function countPlansByCity(db: Database): Promise<Map<string, number>> {
  const now = Date.now()
  const last = counted.get(db) ?? { at: now, counts: await count(db) }
  counted.set(db, last)
  if (now - last.at > FRESH) {
    last.at = now
    count(db).then(counts => last.counts = counts).catch(console.error)
  }
  return last.counts
}
