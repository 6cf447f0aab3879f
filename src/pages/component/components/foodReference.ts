import type { FoodEntry, StoreInfo } from '@contract/records/plan'

interface ReferredFood { id: number, name: string, image: string, cityCode: number | string }
interface ReferredStore extends StoreInfo { province_name: string, city_name: string, area_name: string, latitude: number, longitude: number }

/** A dish or a store that was picked as a reference. */
export type FoodReference = { type: 'food', value: ReferredFood } | { type: 'store', value: ReferredStore }

declare module '@/kit/storage/keys' {
  interface Stored {
    foodPicked: FoodReference[]
  }
}

/** What a dish of a plan takes over from its reference; the rest of it stays. */
export function fromReference({ type, value }: FoodReference): Partial<FoodEntry> {
  if (type === 'food')
    return { name: value.name, img: value.image, foodInfo: { id: value.id, cityCode: value.cityCode } }
  const { id, name, image, address, specialty_list, province_name, city_name, area_name, latitude, longitude } = value
  return {
    name,
    img: image,
    address: { name, address, province: province_name, city: city_name, district: area_name, latitude, longitude },
    storeInfo: { id, name, image, address, specialty_list },
  }
}
