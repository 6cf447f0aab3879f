import type { Database } from '../database'
import { regionWishes } from '../schema/place'

/** Counts once for each user, however often he taps. */
export async function wishForRegion(db: Database, userId: number, { province = '', city = '', district = '' }: { province?: string, city?: string, district?: string }): Promise<void> {
  await db.insert(regionWishes).values({ userId, province, city, district }).onConflictDoNothing()
}
