import type { KnownSpot } from '../../services/joinSpots'
import type { Database } from '../database'
import { and, desc, ilike, isNotNull, or, sql } from 'drizzle-orm'
import { reaches } from '../../services/joinSpots'
import { places } from '../schema/place'
import { containingEach } from '../search'

/** Places that users added, as a search of the map shows them. */
export async function addedSpots(db: Database, text: string): Promise<KnownSpot[]> {
  const words = containingEach(text)
  if (!words.length)
    return []
  const rows = await db.select().from(places).where(and(
    isNotNull(places.addedBy),
    ...words.map(word => or(ilike(places.name, word), ilike(places.city, word), sql`array_to_string(${places.otherNames}, ' ') ilike ${word}`)),
  )).orderBy(desc(places.hot), places.id).limit(20)
  return rows.map(({ id, name, otherNames, address, label, province, city, district, latitude, longitude }) => ({
    spot: { id, title: name, address, label, province, city, district, location: { lat: latitude, lng: longitude } },
    otherNames,
    reach: reaches.added,
  }))
}
