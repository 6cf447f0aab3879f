/*
 * Opens a place under its full address, without waiting for the outcome.
 */
import type { PlaceRecord } from '@contract/records/place'
import { fullAddress } from '@contract/address'
import { openPlace } from '@/kit'

export function goThere(place: PlaceRecord) {
  void openPlace({ ...place, address: fullAddress(place) })
}
