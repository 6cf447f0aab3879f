/*
 * Builds a plan item from a store record. The store's fields for region and coordinates are
 * renamed to those of a place, `placeValue` makes a value of them and the images, and `newItem`
 * wraps it.
 */
import type { LocationValue, PlanItemRecord } from '@contract/records/plan'
import type { StoreRecord } from '@contract/records/store'
import { newItem } from '@contract/records/plan'
import { placeValue } from '@/components/item-forms/placeValue'

/** A store as a place of a plan, with the way to its page. */
export function storeItem({ id, name, image, images, address, province_name, city_name, area_name, latitude, longitude, specialty_list }: StoreRecord, label: string): PlanItemRecord {
  const place = { title: name, address, province: province_name, city: city_name, district: area_name, location: { lat: latitude, lng: longitude } }
  // Keys after the spread win over the same ones from `placeValue`.
  const value: LocationValue = { ...placeValue(place, images), label, upType: 'user', storeInfo: { id, name, image, address, specialty_list } }
  return { ...newItem(value), temp_id: '' }
}
