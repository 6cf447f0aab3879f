import type { PlayInfo } from '@contract/calls/plan/diary'
import { shallowRef } from 'vue'
import { api } from '@/utils/core/fun'

/** A trip in figures; zeros until they are known, and for whoever may not know them. */
export function usePlayInfo(planId: () => number) {
  const info = shallowRef<PlayInfo>({ title: '', day: 0, log_count: 0, address_count: 0, price_all: 0 })

  async function load() {
    const reply = await api.post('plan/Comment', 'getPlayInfo', { plan_id: planId() })
    if (reply.code === 1)
      info.value = reply.data
  }

  return { info, load }
}
