import type { Reply } from '@contract/call'
import type { HomeIcon } from '@contract/calls/design'
import type { Banner } from '@contract/calls/square/feeds'
import type { HotCity } from '@contract/calls/tag'
import type { Ref } from 'vue'
import { ref } from 'vue'
import { api } from '@/utils/core/fun'

/** What a lost connection has kept away is asked for again at the next look. */
async function fill<Row>(rows: Ref<Row[]>, ask: () => Promise<Reply<Row[]>>) {
  if (rows.value.length)
    return
  const reply = await ask()
  if (reply.code === 1)
    rows.value = reply.data
}

/** What everybody finds at the top of the home: banners, shortcuts, hot cities. */
export function useDiscoveries() {
  const topImage = ref<Banner[]>([])
  const iconList = ref<HomeIcon[]>([])
  const hotList = ref<HotCity[]>([])

  function load() {
    void fill(topImage, () => api.post('square/Swiper', 'getList'))
    void fill(iconList, () => api.post('design/Config', 'getIndexIcon'))
    void fill(hotList, () => api.post('tag/Search', 'getListImg', { group: 'plan', type: 'square' }))
  }

  return { topImage, iconList, hotList, load }
}
