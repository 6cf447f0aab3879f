import type { TripPlace } from './records/place'

/** Where something is, in one line. 北京市 is a province and its only city, and stands there once. */
export function fullAddress({ province_name, city_name, area_name, address }: Pick<TripPlace, 'province_name' | 'city_name' | 'area_name' | 'address'>): string {
  return [...new Set([province_name, city_name, area_name, address])].join('')
}
