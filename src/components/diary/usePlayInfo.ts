import { computed } from 'vue'
import { useRecord } from '@/composables/useRecord'
import { api } from '@/utils/core/fun'

const unknown = { title: '', day: 0, log_count: 0, address_count: 0, price_all: 0 }

/** A trip in figures; zeros until they are known, and for whoever may not know them. */
export function usePlayInfo(planId: () => number) {
  const { record, reload: load } = useRecord(() => api.post('plan/Comment', 'getPlayInfo', { plan_id: planId() }))
  return { known: record, info: computed(() => record.value ?? unknown), load }
}
