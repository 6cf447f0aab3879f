import type { Conversation } from '@contract/records/chat'
import { ref, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useBusy } from '@/composables/useBusy'
import { usePage } from '@/kit'
import { api, project } from '@/utils/core/fun'

const EVERY = 5000
const compared = ['id', 'msg_user_id', 'end_msg_time', 'end_msg', 'notSeeMsg', 'wordTime'] as const

function differ(shown: Conversation[], rows: Conversation[]) {
  return shown.length !== rows.length || rows.some((row, i) => compared.some(field => row[field] !== shown[i]![field]))
}

/** The user's conversations. The first page is kept fresh while one looks; further ones come when one scrolls. */
export function useConversations() {
  const pageData = ref<Conversation[]>([])
  let page = 1
  let isAll = false

  const [getData] = useBusy(async () => {
    const reply = await api.loginPost('chat/Log', 'getLogList', { page: 1 })
    if (reply.code !== 1)
      return
    const first = new Set(reply.data.map(({ id }) => id))
    const below = page > 1 ? pageData.value.filter(({ id }) => !first.has(id)) : []
    const rows = [...reply.data, ...below]
    if (!differ(pageData.value, rows))
      return
    pageData.value = rows
    void project.getNewMsg()
  })

  const [more] = useBusy(async () => {
    if (isAll || !pageData.value.length)
      return
    const reply = await api.loginPost('chat/Log', 'getLogList', { page: page + 1 })
    if (reply.code !== 1)
      return
    page++
    isAll = !reply.data.length
    const known = new Set(pageData.value.map(({ id }) => id))
    pageData.value.push(...reply.data.filter(({ id }) => !known.has(id)))
  })

  const [remove] = useAction((msg_user_id: number) => api.loginPost('chat/Log', 'removeLog', { msg_user_id }), {
    word: '',
    done: (_, removed) => { pageData.value = pageData.value.filter(({ msg_user_id }) => msg_user_id !== removed) },
  })

  watch(usePage().visible, (visible, _, onCleanup) => {
    if (!visible)
      return
    void getData()
    const asking = setInterval(() => document.hidden || getData(), EVERY)
    onCleanup(() => clearInterval(asking))
  }, { immediate: true })

  return { pageData, getData, more, remove }
}
