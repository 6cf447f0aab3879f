import type { Label } from '@contract/calls/tag'
import { ref } from 'vue'
import { api } from '@/utils/core/fun'

/** The labels that everybody has, for places or for ways of travelling. */
export function useLabels(group: 'location' | 'traffic') {
  const labels = ref<Label[]>([])
  void api.loginPost('tag/Info', 'getSysTagAll', {}).then((reply) => {
    if (reply.code === 1)
      labels.value = reply.data[group]
  })
  return labels
}
