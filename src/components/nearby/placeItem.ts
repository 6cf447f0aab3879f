/*
 * Maps a stored place onto the value of a location item by way of placeValue, then adds what only
 * a record has: its id and address_name.
 */
import type { PlaceRecord } from '@contract/records/place'
import type { LocationValue } from '@contract/records/plan'
import { placeValue } from '@/components/item-forms/placeValue'

/** What a plan keeps of a place on record. */
export function valueOfPlace({ id, name, images, address, address_name, province_name, city_name, area_name, latitude, longitude }: PlaceRecord): LocationValue {
  const value = placeValue({ title: name, address, province: province_name, city: city_name, district: area_name, location: { lat: latitude, lng: longitude } }, images)
  // Has to come after the spread: placeValue sets upType to 'web' when the record has a picture.
  return { ...value, data: { ...value.data, address_name }, upType: 'system', locationId: id }
}
