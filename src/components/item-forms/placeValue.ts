/*
 * Converts a found place into the value of a location item. Position and name are written both on
 * the value and in its data. Without a picture the default one is used, and upType records which
 * case it was.
 */
import type { MapPlace } from '@contract/records/place'
import type { LocationValue } from '@contract/records/plan'
import { blankValue, DEFAULT_PLACE_IMAGE } from '@contract/records/plan'

/** What a plan keeps of a place that was found somewhere. */
export function placeValue({ title, address, location, province, city, district }: Omit<MapPlace, 'id'>, img?: string): LocationValue {
  const point = { latitude: location.lat, longitude: location.lng }
  return {
    ...blankValue('location'),
    ...point,
    name: title,
    data: { ...point, name: title, address, province, city, district },
    img: img || DEFAULT_PLACE_IMAGE,
    upType: img ? 'web' : 'system',
  }
}
