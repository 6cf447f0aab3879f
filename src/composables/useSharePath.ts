import { computed, watch } from 'vue'
import { project } from '@/utils/core/fun'
import { useRecord } from './useRecord'

/** Where the page's share cards lead, once the page knows what it shows. */
export function useSharePath(page: () => string | false | undefined) {
  const { record, reload } = useRecord(() => project.getSharePath(page() || ''))
  watch(page, (wanted) => {
    record.value = undefined
    if (wanted)
      void reload()
  }, { immediate: true })
  return computed(() => (page() && record.value) || '')
}
