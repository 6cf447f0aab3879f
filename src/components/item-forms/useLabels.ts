import { computed } from 'vue'
import { useRecord } from '@/composables/useRecord'
import { api } from '@/utils/core/fun'

/** The labels that everybody has, for places or for ways of travelling. */
export function useLabels(group: 'location' | 'traffic') {
  const { record, reload } = useRecord(() => api.loginPost('tag/Info', 'getSysTagAll', {}))
  void reload()
  return computed(() => record.value?.[group] ?? [])
}
