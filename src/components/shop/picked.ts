import type { AddressRecord, PickupPoint } from '@contract/records/shop'

declare module '@/kit/storage/keys' {
  interface Stored {
    /** Chosen on the lists of addresses and of pick-up points, for the page that asked. */
    selectAddress: AddressRecord
    selectStore: PickupPoint
  }
}
