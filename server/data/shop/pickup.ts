/*
 * Finds the stores where a product can be fetched and shapes store rows into the points that
 * buyers see. Both readers go through toPoint, which leaves the distance empty; only the list
 * fills it in, when it is told where the buyer is.
 */
import type { PickupPoint } from '@contract/records/shop'
import type { Database } from '../database'
import { distance } from '@contract/records/point'
import { and, eq, inArray, isNull } from 'drizzle-orm'
import { cityOf } from '../../services/gazetteer/cities'
import { serviceTypes } from '../../services/storeTypes'
import { stores } from '../schema/city'
import { goods } from '../schema/shop'

interface Position { lat: number, lng: number }

/**
 * 850.4 gives "850m", 1260 gives "1.3km".
 */
const distanceText = (metres: number) => metres < 1000 ? `${Math.round(metres)}m` : `${(metres / 1000).toFixed(1)}km`

function toPoint({ id, name, cityCode, district, address, openHours, phone, latitude, longitude }: typeof stores.$inferSelect): PickupPoint {
  // Where a city and its province share a name, the province is left empty so that the name isn't
  // shown twice.
  const city = cityOf(cityCode)
  return { id, name, province_name: city.province === city.name ? '' : city.province, city_name: city.name, area_name: district, address, openhours: openHours, phone, latitude, longitude, distance_text: '' }
}

/** Where a product can be fetched: the visitor centres of its city, the next one first. */
export async function listPickupPoints(db: Database, goodsId: number, from?: Position): Promise<PickupPoint[]> {
  const rows = await db.select({ store: stores }).from(stores).innerJoin(goods, eq(goods.cityCode, stores.cityCode)).where(and(eq(goods.id, goodsId), inArray(stores.type, serviceTypes), isNull(stores.addedBy))).orderBy(stores.id)
  const points = rows.map(({ store }) => toPoint(store))
  if (!from)
    return points
  // Sorted by the metres themselves, since the rounded texts wouldn't compare as numbers.
  return points
    .map(point => ({ point, metres: distance({ latitude: from.lat, longitude: from.lng }, point) }))
    .sort((a, b) => a.metres - b.metres)
    .map(({ point, metres }) => ({ ...point, distance_text: distanceText(metres) }))
}

export async function readPickupPoint(db: Database, id: number): Promise<PickupPoint | undefined> {
  // Looks by id alone, without the list's conditions on type and origin.
  const [row] = await db.select().from(stores).where(eq(stores.id, id))
  return row && toPoint(row)
}
