import type { Reply } from '@contract/call'
import type { Ref } from 'vue'
import { computed, nextTick, ref, watch } from 'vue'
import { isLost } from '@/utils/core/fun'
import { useLost } from './useLost'
import { followMarks } from './useMarks'

/**
 * A server list that grows page by page until an empty page ends it. One request at a time.
 * Rows are known by their ids, so that none shows twice or never when the server's list moves meanwhile.
 *
 * @param load asks the server for a page, counted from 1
 * @param answered hears of every answer that counts, when the rows are in place
 */
export function usePagedList<Row>(load: (page: number) => Promise<Reply<Row[]>>, answered?: (reply: Reply<Row[]>) => void) {
  const rows = ref([]) as Ref<Row[]>
  followMarks(() => rows.value)
  /** The next page to ask for. */
  const page = ref(1)
  const loading = ref(false)
  const ended = ref(false)
  const lost = useLost(more)

  let running: Promise<void> | undefined
  /** What is on its way no longer counts. */
  let outdated = false
  /** The next rows take the place of those shown. */
  let startOver = true
  /** The ids of all rows since then: what was taken out doesn't come back. */
  const seen = new Set<string | undefined>()
  /** As many rows as stood here after the last answer: when some are gone, the server's pages have moved up. */
  let count = 0
  let pageSize = 1
  /** So many pages come at once when the list starts over. */
  let far = 1

  // Whoever takes rows out, those that have moved up to the end of the last page come at once.
  watch(() => rows.value.length, (length) => {
    if (length >= count || page.value === 1)
      return
    outdated = true
    void more()
  }, { flush: 'sync' })

  /** The next page; false when there is nothing to ask for now. */
  function more(): Promise<void> | false {
    if (loading.value || ended.value)
      return false
    return running = request()
  }

  /** The list from its beginning. What is shown stays until the answer is there. */
  function reload(): Promise<void> {
    far = 1
    return begin()
  }

  /** The same list as it is by now, as far as it was read: whoever comes back to it keeps his place. */
  function renew(): Promise<void> {
    if (!startOver)
      far = Math.max(1, Math.ceil(rows.value.length / pageSize))
    return begin()
  }

  function begin(): Promise<void> {
    page.value = 1
    ended.value = false
    outdated = startOver = true
    return running = loading.value && running ? running : request()
  }

  function remove(row: Row) {
    const index = rows.value.indexOf(row)
    if (index >= 0)
      rows.value.splice(index, 1)
  }

  async function request() {
    loading.value = true
    let reply = await ask()
    let skipped: Row[] = []
    while (reply.code === 1 && !take(reply.data)) {
      // A call that doesn't know pages gives the same answer for ever.
      if (idOf(reply.data[0]) === idOf(skipped[0])) {
        ended.value = true
        break
      }
      skipped = reply.data
      reply = await ask()
    }
    lost.value = isLost(reply)
    loading.value = false
    answered?.(reply)
  }

  async function ask() {
    let reply: Reply<Row[]>
    let asked: number
    do {
      // Filters set beside the call have reached the component by then, and reloads of one moment are one request.
      await nextTick()
      outdated = false
      const gone = Math.max(0, count - rows.value.length)
      count -= gone
      page.value = Math.max(1, page.value - Math.ceil(gone / pageSize))
      asked = page.value
      reply = await (startOver && far > 1 ? loadFirst(far) : load(asked))
    } while (outdated || page.value !== asked)
    return reply
  }

  async function loadFirst(pages: number): Promise<Reply<Row[]>> {
    const replies = await Promise.all(Array.from({ length: pages }, (_, index) => load(index + 1)))
    return replies.find(reply => reply.code !== 1) ?? { ...replies[0]!, data: replies.flatMap(reply => reply.code === 1 ? reply.data : []) } as Reply<Row[]>
  }

  /** False when a page holds nothing but rows that the list knows. */
  function take(received: Row[]): boolean {
    // A page may also empty its list by hand.
    if (startOver || (page.value === 1 && !rows.value.length))
      seen.clear()
    const shown = startOver ? [] : rows.value
    shown.forEach(row => seen.add(idOf(row)))
    const added = received.filter((row) => {
      const isNew = idOf(row) === undefined || !seen.has(idOf(row))
      seen.add(idOf(row))
      return isNew
    })

    const pages = startOver ? far : 1
    startOver = false
    page.value += pages
    pageSize = Math.max(pageSize, Math.ceil(received.length / pages))
    count = shown.length + added.length
    if (shown.length)
      shown.push(...added)
    else
      rows.value = added
    ended.value = received.length === 0
    return ended.value || added.length > 0
  }

  /** All that `ListFrame` wants to know. */
  const frame = computed(() => ({ pageData: rows.value, loadIng: loading.value, loadComplete: ended.value, lost: lost.value, retry: more }))

  return { rows, page, loading, ended, lost, frame, more, reload, renew, remove }
}

interface Identified { id?: number | string, plan_id?: number | string, to_user_id?: number | string, view_type?: string }

/** Ids compare by value, among rows of one kind; a row without any always counts as new. */
function idOf(row: unknown): string | undefined {
  const { id, plan_id, to_user_id, view_type = '' } = (row ?? {}) as Identified
  const number = id ?? plan_id ?? to_user_id
  return number === undefined ? undefined : `${view_type}${number}`
}
