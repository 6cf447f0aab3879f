import type { TripPlace } from '@contract/records/place'
import type { bills } from '../schema/bill'

type Stored = Pick<typeof bills.$inferSelect, 'province' | 'city' | 'district' | 'address' | 'addressName' | 'latitude' | 'longitude'>

/** Where something was, from the columns that expenses and diary posts have alike. */
export function toTripPlace({ province, city, district, address, addressName, latitude, longitude }: Stored): TripPlace {
  return { province_name: province, city_name: city, area_name: district, address, address_name: addressName, latitude: latitude ?? '', longitude: longitude ?? '' }
}

/** The columns of a place as it was sent; what wasn't stays. */
export function toAddress(place: Partial<TripPlace>): { [Column in keyof Stored]: Stored[Column] | undefined } {
  const { latitude, longitude } = place
  return {
    province: place.province_name,
    city: place.city_name,
    district: place.area_name,
    address: place.address,
    addressName: place.address_name,
    latitude: latitude === '' ? null : latitude,
    longitude: longitude === '' ? null : longitude,
  }
}
