import type { TripPlace } from '@contract/records/place'
import type { bills } from '../schema/bill'

type Stored = Pick<typeof bills.$inferSelect, 'province' | 'city' | 'district' | 'address' | 'addressName' | 'latitude' | 'longitude'>

/** Where something was, from the columns that expenses and diary posts have alike. */
export function toTripPlace({ province, city, district, address, addressName, latitude, longitude }: Stored): TripPlace {
  return { province_name: province, city_name: city, area_name: district, address, address_name: addressName, latitude: latitude ?? '', longitude: longitude ?? '' }
}
