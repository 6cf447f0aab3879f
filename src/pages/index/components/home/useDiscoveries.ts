import { useRecord } from '@/composables/useRecord'
import { api } from '@/utils/core/fun'

/** What everybody finds at the top of the home: banners, shortcuts, hot cities. They come once. */
export function useDiscoveries() {
  const banners = useRecord(() => api.post('square/Swiper', 'getList'))
  const icons = useRecord(() => api.post('design/Config', 'getIndexIcon'))
  const cities = useRecord(() => api.post('tag/Search', 'getListImg', { group: 'plan', type: 'square' }))

  function load() {
    for (const { record, reload } of [banners, icons, cities]) {
      if (!record.value?.length)
        void reload()
    }
  }

  return { topImage: banners.record, iconList: icons.record, hotList: cities.record, load }
}
