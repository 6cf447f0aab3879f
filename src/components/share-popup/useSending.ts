import type { Reply } from '@contract/call'
import type { SharedMessage } from '@contract/calls/chat'
import type { FriendRow } from '@contract/records/user'
import { computed, ref } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { usePagedList } from '@/composables/usePagedList'
import { alert, loading, toast } from '@/kit'
import { api } from '@/utils/core/fun'

/** The reader's friends, and sending something to those whom he picked, unless he thinks better of it. */
export function useSending(message: () => SharedMessage | undefined, mayGo: (receivers: number[]) => Promise<boolean>, onSent: () => void) {
  const friends = usePagedList(page => api.ownPost('friend/Friend', 'getMyFriendList', { page, search: '' }))
  const chosen = ref<number[]>([])
  const words = ref('')
  const receivers = computed(() => friends.rows.value.filter(({ userInfo }) => chosen.value.includes(userInfo.id)))

  /** They have the card and not yet the words. */
  const waiting = new Set<number>()

  function clear() {
    chosen.value = []
    words.value = ''
    waiting.clear()
  }

  /** The words follow the card, so that they arrive in this order; without the card they make no sense. Sent again, they follow the one that is there. */
  async function sendTo({ userInfo }: FriendRow, card: SharedMessage, text: string): Promise<Reply<unknown>> {
    const write = (msg_json: SharedMessage) => api.loginPost('chat/Msg', 'addMsgToUser', { to_user_id: userInfo.id, msg_type: 'msg', msg_json })
    if (!text || !waiting.has(userInfo.id)) {
      const reply = await write(card)
      if (reply.code !== 1 || !text)
        return reply
    }
    waiting.add(userInfo.id)
    const reply = await write({ type: 'text', value: text })
    if (reply.code === 1)
      waiting.delete(userInfo.id)
    return reply
  }

  const [send] = useBusy(async () => {
    const card = message()
    if (!card || !await mayGo(chosen.value))
      return
    const done = loading('发送中...')
    const text = words.value.trim()
    const replies = await Promise.all(receivers.value.map(async friend => ({ friend: friend.userInfo, reply: await sendTo(friend, card, text) })))
    done()

    const failed = replies.filter(({ reply }) => reply.code !== 1)
    chosen.value = failed.map(({ friend }) => friend.id)
    if (!failed.length) {
      toast(replies[0]?.reply.msg || '发送成功')
      return onSent()
    }
    // Whoever is led to the login page needs no list of what failed.
    if (failed.every(({ reply }) => reply.code === 0))
      void alert({ title: '未能发送', content: failed.map(({ friend, reply }) => `${friend.nickname}：${reply.msg}`).join('\n') })
  })

  return { friends, chosen, words, clear, send }
}
