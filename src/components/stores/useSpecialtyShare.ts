import type { CityStores } from './useCityStores'
import { useSharePath } from '@/composables/useSharePath'
import { onShareAppMessage } from '@/kit'

/** The card of a page that shows what a city is known for. */
export function useSpecialtyShare({ city: { record }, foodList }: CityStores) {
  const path = useSharePath(() => record.value && `pages/city/food?city_code=${record.value.city_code}`)
  onShareAppMessage(() => ({ title: `分享${record.value?.city_name ?? ''}的特产清单给你`, path: path.value, imageUrl: foodList.value[0]?.image }))
}
