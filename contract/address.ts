import type { TripPlace } from './records/place'

/** Where something is, in one line. 北京市 is a province and its only city, and stands there once. */
export function fullAddress({ province_name, city_name, area_name, address }: Pick<TripPlace, 'province_name' | 'city_name' | 'area_name' | 'address'>): string {
  return [...new Set([province_name, city_name, area_name, address])].join('')
}

/** The parts of an address, step by step: some cities have no districts. */
export const addressSteps = (...parts: string[]) => parts.filter(Boolean).join('/')
