import type { Reply } from '@contract/call'
import { ref, watch } from 'vue'
import { usePagedList } from '@/composables/usePagedList'
import { onReachBottom } from '@/kit'

/** One of the lists of own places: with a search, and as often anew as its page says. */
export function useOwnList<Row>(load: (query: { page: number, search: string }) => Promise<Reply<Row[]>>, props: { version: number, shown: boolean }) {
  const search = ref('')
  const list = usePagedList<Row>(page => load({ page, search: search.value }))
  watch(() => props.version, list.renew, { immediate: true })
  onReachBottom(() => props.shown && list.more())
  return { search, ...list }
}
