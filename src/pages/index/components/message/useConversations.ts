/*
 * Builds the rows of a conversation list from two sources: what the server reports and what still
 * waits on this phone to be sent. While the page is visible its first page is asked for again and
 * again, and older ones are appended on demand. Both write to the same stored list, from which the
 * shown rows are computed, so each has to guard against a conversation that turns up twice.
 */
import type { Conversation } from '@contract/records/chat'
import { computed, ref, watch } from 'vue'
import { conversationsWaiting, unsentIn, wordsOf } from '@/components/chat/unsent'
import { useAction } from '@/composables/useAction'
import { useBusy } from '@/composables/useBusy'
import { useLost } from '@/composables/useLost'
import { useOwnId } from '@/composables/useOwnId'
import { usePage } from '@/kit'
import { api, isLost, project } from '@/utils/core/fun'

const EVERY = 5000
/**
 * A change in any other field, such as to_user_info, doesn't replace the shown rows by itself.
 */
const compared = ['id', 'msg_user_id', 'end_msg_id', 'end_msg_time', 'end_msg', 'notSeeMsg', 'wordTime'] as const

/**
 * Compares row by row in order, so a conversation that moved up counts as a change. The lengths
 * are compared first, so shown[i] exists.
 */
function differ(shown: Conversation[], rows: Conversation[]) {
  return shown.length !== rows.length || rows.some((row, i) => compared.some(field => row[field] !== shown[i]![field]))
}

/** A conversation as its row shows it; its last words may still be on this phone. */
export type ConversationLine = Conversation & { waits?: boolean }

/** The user's conversations. The first page is kept fresh while one looks; further ones come when one scrolls. */
export function useConversations() {
  const pageData = ref<Conversation[]>([])
  const me = useOwnId()
  const lost = useLost(load)
  const [getData] = useBusy(load)
  let page = 1
  let isAll = false

  /** What hasn't gone out yet comes first, also where nothing was said before. */
  const rows = computed<ConversationLine[]>(() => {
    const waiting = conversationsWaiting(me.value ?? 0).filter(({ kind }) => kind === 'user').map(({ id, last }) => {
      const known = pageData.value.find(({ msg_user_id }) => msg_user_id === id)
      // The negated user id keeps this row's id apart from positive ones, and the end_msg_id of 0
      // tells remove that the server has nothing to delete.
      const unknown = { id: -id, msg_user_id: id, to_user_info: last.to ?? { avatar: '', nickname: '' }, end_msg_id: 0, end_msg_time: 0, notSeeMsg: 0 }
      return { ...known ?? unknown, end_msg: wordsOf(last), wordTime: '', waits: true }
    })
    // A conversation with waiting words has moved to the top and must not appear a second time
    // below.
    return [...waiting, ...pageData.value.filter(({ id }) => !waiting.some(row => row.id === id))]
  })

  async function load() {
    const reply = await api.loginPost('chat/Log', 'getLogList', { page: 1 })
    lost.value = isLost(reply)
    if (reply.code !== 1)
      return
    const first = new Set(reply.data.map(({ id }) => id))
    // Once further pages are loaded, the rows that the first page doesn't bring are kept below it.
    // With one page, a row missing from the answer disappears.
    const below = page > 1 ? pageData.value.filter(({ id }) => !first.has(id)) : []
    const rows = [...reply.data, ...below]
    if (!differ(pageData.value, rows))
      return
    pageData.value = rows
    void project.getNewMsg()
  }

  const [more] = useBusy(async () => {
    if (isAll || !pageData.value.length)
      return
    const reply = await api.loginPost('chat/Log', 'getLogList', { page: page + 1 })
    if (reply.code !== 1)
      return
    // Counted up after a good answer, so a page that was lost is asked for again the next time.
    page++
    isAll = !reply.data.length
    // New conversations push older ones onto the next page, which may then bring rows that are
    // already shown.
    const known = new Set(pageData.value.map(({ id }) => id))
    pageData.value.push(...reply.data.filter(({ id }) => !known.has(id)))
  })

  const [removeStored] = useAction(({ msg_user_id, end_msg_id }: Conversation) => api.loginPost('chat/Log', 'removeLog', { msg_user_id, log_msg_id: end_msg_id }), {
    word: '',
    done: (_, removed) => { pageData.value = pageData.value.filter(({ id }) => id !== removed.id) },
  })

  /** What hasn't gone out goes with its row; nothing else may be there. */
  async function remove(row: ConversationLine) {
    // If the server fails to delete its part, the unsent words stay too.
    if ((!row.end_msg_id || await removeStored(row)) && row.waits && me.value)
      unsentIn({ kind: 'user', id: row.msg_user_id }, me.value).changeMessages(() => [])
  }

  watch(usePage().visible, (visible, _, onCleanup) => {
    if (!visible)
      return
    void getData()
    // Skips the request while the window is hidden, but keeps the timer going.
    const asking = setInterval(() => document.hidden || getData(), EVERY)
    onCleanup(() => clearInterval(asking))
  }, { immediate: true })

  return { rows, lost, getData, more, remove }
}
