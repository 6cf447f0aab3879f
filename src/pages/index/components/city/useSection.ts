import type { Reply } from '@contract/call'
import { computed } from 'vue'
import { useRecord } from '@/composables/useRecord'

/** One part of a page that stays away while it has nothing to show. */
export function useSection<Row>(load: () => Promise<Reply<Row[]>>) {
  const { record, reload } = useRecord(load)
  void reload()
  return computed(() => record.value ?? [])
}
