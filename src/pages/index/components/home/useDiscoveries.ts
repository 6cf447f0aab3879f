import type { Banner, HomeIcon, HotCity } from '@contract/calls/home'
import { ref } from 'vue'
import { push, storage, switchTab } from '@/kit'
import { api } from '@/utils/core/fun'
import { resolveCity } from '@/utils/core/fun/city'

/** What everybody finds at the top of the home: banners, shortcuts, hot cities. */
export function useDiscoveries() {
  const topImage = ref<Banner[]>([])
  const iconList = ref<HomeIcon[]>([])
  const hotList = ref<HotCity[]>([])

  async function load() {
    await Promise.all([
      api.post('square/Swiper', 'getList').then((reply) => {
        if (reply.code === 1)
          topImage.value = reply.data
      }),
      api.post('design/Config', 'getIndexIcon').then((reply) => {
        if (reply.code === 1)
          iconList.value = reply.data
      }),
      api.post('tag/Search', 'getListImg', { group: 'plan', type: 'square' }).then((reply) => {
        if (reply.code === 1)
          hotList.value = reply.data
      }),
    ])
  }

  return { topImage, iconList, hotList, load }
}

/** Tabs are switched to, other pages are opened. */
export const open = async (path: string) => path !== '' && (await switchTab(path) || push(path))

/** Hands the city to the city tab, which needs its whole record. */
export async function visitCity({ city_code, name }: HotCity) {
  const city = await resolveCity(city_code || name)
  if (!city)
    return
  storage.set('indexCity', city)
  storage.set('selectCity', city)
  await switchTab('/pages/index/map')
}
