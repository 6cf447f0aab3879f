/*
 * Searches the places that users added and gives them out in the shape of spots on the map. The
 * search settles which ids count and in what order, 20 at most; a second query then loads their
 * rows.
 */
import type { KnownSpot } from '../../services/joinSpots'
import type { Database } from '../database'
import { and, isNotNull, isNull } from 'drizzle-orm'
import { reaches } from '../../services/joinSpots'
import { idsOf, inOrder, isOneOf } from '../lists'
import { places } from '../schema/place'
import { searchFor } from '../search'

/** Places that users added, as a search of the map shows them. */
export async function addedSpots(db: Database, text: string): Promise<KnownSpot[]> {
  const search = searchFor('place', text)
  if (!search)
    return []
  const ids = await idsOf(db, places.id, { where: and(isNotNull(places.addedBy), isNull(places.sight)), order: [places.hot], size: 20, search })
  // A select by a list of ids promises no order, so inOrder puts the ranking back.
  const rows = inOrder(ids, await db.select().from(places).where(isOneOf(places.id, ids)), place => place.id)
  return rows.map(({ id, name, otherNames, address, label, province, city, district, latitude, longitude }) => ({
    spot: { id, title: name, address, label, province, city, district, location: { lat: latitude, lng: longitude } },
    otherNames,
    reach: reaches.added,
  }))
}
