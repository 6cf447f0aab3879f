import type { Reply } from '@contract/call'
import type { Ref } from 'vue'
import { nextTick, ref } from 'vue'
import { isLost } from '@/utils/core/fun'

/**
 * A server list that grows page by page until an empty page ends it. One request at a time.
 *
 * @param load asks the server for a page, counted from 1
 * @param answered hears of every answer that counts, when the rows are in place
 */
export function usePagedList<Row>(load: (page: number) => Promise<Reply<Row[]>>, answered?: (reply: Reply<Row[]>) => void) {
  const rows = ref([]) as Ref<Row[]>
  /** The next page to ask for. */
  const page = ref(1)
  const loading = ref(false)
  const ended = ref(false)
  /** The last answer never came: trying again may help. */
  const lost = ref(false)

  let running: Promise<void> | undefined
  let startOver = false

  /** The next page; false when there is nothing to ask for now. */
  function more(): Promise<void> | false {
    if (loading.value || ended.value)
      return false
    return running = request()
  }

  /** The list from its beginning. What is shown stays until the answer is there. */
  function reload(): Promise<void> {
    page.value = 1
    ended.value = false
    startOver = true
    return running = loading.value && running ? running : request()
  }

  async function request() {
    loading.value = true
    let reply: Reply<Row[]>
    let asked: number
    do {
      // Filters set beside the call have reached the component by then, and reloads of one moment are one request.
      await nextTick()
      startOver = false
      asked = page.value
      reply = await load(asked)
    } while (startOver || page.value !== asked)
    lost.value = isLost(reply)
    if (reply.code === 1)
      take(reply.data)
    loading.value = false
    answered?.(reply)
  }

  function take(received: Row[]) {
    ended.value = received.length === 0
    // The first page begins the list anew, also when it had to be asked for twice.
    if (page.value === 1)
      rows.value = received
    else
      rows.value.push(...received)
    page.value++
  }

  function remove(row: Row) {
    const index = rows.value.indexOf(row)
    if (index >= 0)
      rows.value.splice(index, 1)
  }

  return { rows, page, loading, ended, lost, more, reload, remove }
}
