import type { AddressRecord, PickupPoint } from '@contract/records/shop'

declare module '@/kit/storage/keys' {
  interface Stored {
    /** Chosen on the lists of addresses and of pick-up points, for the page that asked. */
    selectAddress: AddressRecord
    selectStore: PickupPoint
  }
}

/** Where something is sent, in one line. */
export function wholeAddress({ province_name, city_name, area_name, address }: Pick<AddressRecord, 'province_name' | 'city_name' | 'area_name' | 'address'>): string {
  return [...new Set([province_name, city_name]), area_name, address].join('')
}
