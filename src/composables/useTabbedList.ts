import type { Reply } from '@contract/call'
import { ref, watch } from 'vue'
import { usePagedList } from './usePagedList'

/** A paged list under tabs: each tab asks for rows of its own. */
export function useTabbedList<Row>(load: (page: number, tab: number) => Promise<Reply<Row[]>>, first = 0) {
  const tab = ref(first)
  const list = usePagedList(page => load(page, tab.value))
  watch(tab, () => {
    list.rows.value = []
    void list.reload()
  })
  return { tab, ...list }
}
