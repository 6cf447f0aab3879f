import type { ChatMessage, ServerFrame } from '@contract/records/chat'
import type { OwnUser } from '@contract/records/user'
import type { Conversation } from './conversation'
import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { useAwake } from '@/composables/useAwake'
import { useBusy } from '@/composables/useBusy'
import { useLater } from '@/composables/useLater'
import { lineReturns, storage, toast, usePage } from '@/kit'
import { project, whenSignedIn } from '@/utils/core/fun'
import { chatAddress, websocetObj } from '@/utils/websocet/websocet'
import { callsOf, merge } from './conversation'
import { unsentIn } from './unsent'
import { useOutbox } from './useOutbox'
import { useUnsaidText } from './useUnsaidText'

/** A conversation as a page shows it: what was said, what is being said, and what is on its way there. */
export function useChat(conversation: Conversation) {
  const calls = callsOf(conversation)
  const line = websocetObj()
  const outbox = useOutbox(({ key, type, value }) => send('msg', { type, value }, key))
  const { visible } = usePage()
  const awake = useAwake()
  const { text, open: openText } = useUnsaidText()

  const user = shallowRef<OwnUser>()
  const messages = shallowRef<ChatMessage[]>([])
  const isLinkIng = ref(true)
  const loaded = ref(false)
  /** Why this phone may not listen here. */
  const closed = ref('')

  /** All messages up to this one are here. Later ones may have been missed until the server was asked. */
  let complete: number | undefined
  let mayMiss = true
  let token = ''

  function send(type: 'msg' | 'msg_link', msg_json: object, key?: string) {
    line.sendMsg(JSON.stringify({ token, ...calls.address, type, msg_json, ...calls.ending, key }))
  }

  function take(more: ChatMessage[]) {
    const first = messages.value[0]?.id ?? 0
    // An old message that was sent again has its place among the older ones.
    messages.value = merge(messages.value, more.filter(({ id }) => id >= first))
    more.forEach(({ key }) => key && outbox.remove(key))
    if (!mayMiss)
      complete = messages.value.at(-1)?.id
  }

  let asking = false
  let askAgain = false
  const retry = useLater(catchUp, 3000, { covered: true })

  /** Asks for what is newer until nothing is left; then goes out what waits. */
  async function catchUp(): Promise<void> {
    mayMiss = askAgain = true
    if (asking)
      return
    asking = true
    while (askAgain) {
      askAgain = false
      const reply = await calls.newer(complete)
      if (reply.code !== 1) {
        asking = false
        if (reply.code === 0)
          retry()
        return
      }
      const isAll = complete === undefined || !reply.data.length
      complete = reply.data.at(-1)?.msg_json.id ?? complete ?? 0
      take(reply.data.map(row => row.msg_json))
      askAgain ||= !isAll
    }
    asking = mayMiss = false
    take([])
    loaded.value = true
    if (!isLinkIng.value)
      outbox.resume()
  }

  function hear(text: string) {
    const frame: ServerFrame = JSON.parse(text)
    if (frame.code === 1)
      return take([frame.data])
    if (frame.code === 2)
      return catchUp()
    if (frame.code === 0)
      refuse(frame.data)
  }

  function refuse({ key, msg }: { key?: string, msg: string }) {
    const message = key && outbox.remove(key)
    if (message) {
      toast(msg)
      if (message.type === 'text')
        text.value ||= String(message.value)
    }
    else if (!key) {
      closed.value = msg
      isLinkIng.value = true
      line.stop()
    }
  }

  const startAgain = useLater(start, 3000, { covered: true })

  async function start(): Promise<void> {
    user.value = await project.getUserInfo()
    if (!user.value)
      return void whenSignedIn(startAgain)
    const store = unsentIn(conversation, user.value.id)
    openText(store)
    outbox.open(store)
    token = storage.get('token')
    void catchUp()
    line.sokcet(chatAddress(), hear, () => {
      isLinkIng.value = true
      outbox.pause()
    }, () => {
      isLinkIng.value = false
      send('msg_link', { type: '', value: '' })
    })
  }

  onScopeDispose(line.stop)

  /** What a sleeping or covered page has missed is asked for as soon as it is seen. */
  const isSeen = computed(() => visible.value && awake.value)
  watch(isSeen, seen => seen && loaded.value && catchUp())
  // The socket may outlive a short break that a file didn't.
  watch(lineReturns, () => outbox.failed.size && loaded.value && catchUp())
  const lastSeen = computed(() => isSeen.value ? messages.value.findLast(({ user_id }) => user_id !== user.value?.id)?.id : undefined)
  watch(lastSeen, id => id && calls.see(id))

  let isAll = false
  /** What was said before the first message shown; false when there is nothing. */
  const [older] = useBusy(async () => {
    const first = messages.value[0]
    if (!first || isAll)
      return !isAll && undefined
    const reply = await calls.older(first.id)
    if (reply.code !== 1)
      return undefined
    isAll = !reply.data.length
    messages.value = merge(reply.data.map(row => row.msg_json), messages.value)
    return !isAll
  })

  return { user, text, messages, isLinkIng, loaded, closed, outbox, start, older }
}
