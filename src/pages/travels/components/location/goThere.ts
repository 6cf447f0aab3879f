import type { PlaceRecord } from '@contract/records/place'
import { fullAddress } from '@/components/nearby/placeItem'
import { openPlace } from '@/kit'

export function goThere(place: PlaceRecord) {
  void openPlace({ ...place, address: fullAddress(place) })
}
