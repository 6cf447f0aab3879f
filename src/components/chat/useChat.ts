import type { ChatMessage, ServerFrame } from '@contract/records/chat'
import type { OwnUser } from '@contract/records/user'
import type { Conversation } from './conversation'
import type { Unsent } from './unsent'
import { computed, ref, shallowRef, watch } from 'vue'
import { useAwake } from '@/composables/useAwake'
import { useBusy } from '@/composables/useBusy'
import { useLater } from '@/composables/useLater'
import { useLatest } from '@/composables/useLatest'
import { storage, toast, usePage } from '@/kit'
import { ownId, project, whenSignedIn } from '@/utils/core/fun'
import { isTakenOver } from '@/utils/core/fun/session'
import { callsOf, merge } from './conversation'
import { useOwnSending } from './courier'
import { unsentIn } from './unsent'
import { useDelivery } from './useDelivery'
import { useUnsaidText } from './useUnsaidText'

/** So many messages stay at least; each takes a slow phone's time with every new one. */
const KEPT = 200

const otherUser = '当前登录的是其他账号'

interface Options {
  partner?: () => Unsent['to']
  /** No other tab of the page is open. */
  shown?: () => boolean
}

/** A conversation as a page shows it: what was said, what is being said, and what is on its way there. */
export function useChat(conversation: Conversation, { partner, shown = () => true }: Options = {}) {
  const calls = callsOf(conversation)
  useOwnSending(conversation)
  const { outbox, isLinkIng, start: connect, stop: disconnect, isOutdated } = useDelivery(conversation, hear)
  const { visible } = usePage()
  const awake = useAwake()
  const { text, open: openText, giveBack } = useUnsaidText()

  const user = shallowRef<OwnUser>()
  const messages = shallowRef<ChatMessage[]>([])
  const loaded = ref(false)
  /** Why this phone may not listen here. */
  const closed = ref('')

  /** All messages up to this one are here. Later ones may have been missed until the server was asked. */
  let complete: number | undefined
  let mayMiss = true

  function take(more: ChatMessage[]) {
    // An old message that was sent again has its place among the older ones.
    const first = complete === undefined ? 0 : messages.value[0]?.id ?? 0
    messages.value = merge(messages.value, more.filter(({ id }) => id >= first))
    more.forEach(({ key }) => key && outbox.remove(key))
    if (!mayMiss)
      complete = messages.value.at(-1)?.id
  }

  /** Another window may have signed in as somebody else: what is said and read here is its writer's alone. */
  function isOthers(): boolean {
    const owner = storage.get('keptFor')
    if (!owner || !user.value || owner === user.value.id)
      return false
    closed.value = otherUser
    disconnect()
    return true
  }

  const retry = useLater(catchUp, 3000, { covered: true })
  const newer = useLatest(calls.newer)

  /** Asks for what is newer until nothing is left. Asked for again, it begins anew: the former question may hang on a dead line. */
  async function catchUp(): Promise<void> {
    mayMiss = true
    for (let isAll = false; !isAll;) {
      if (isOthers())
        return
      const reply = await newer(complete)
      if (reply?.code === 0)
        retry()
      if (reply?.code !== 1)
        return
      isAll = complete === undefined || !reply.data.length
      take(reply.data.map(row => row.msg_json))
      complete = reply.data.at(-1)?.msg_json.id ?? complete ?? 0
    }
    mayMiss = false
    take([])
    loaded.value = true
  }

  function hear(frame: ServerFrame) {
    if (frame.code === 1)
      take([frame.data])
    else if (frame.code === 2)
      enter()
    else if (frame.code === 0)
      refuse(frame.data)
  }

  function enter() {
    closed.value = ''
    void catchUp()
  }

  function refuse({ key, msg }: { key?: string, msg: string }) {
    const message = key && outbox.remove(key)
    if (message) {
      toast(msg)
      if (message.type === 'text')
        giveBack(String(message.value))
    }
    else if (!key) {
      closed.value = msg
      disconnect()
    }
    // Whose session has ended is led to the login by it.
    void catchUp()
  }

  /** Whether it goes out, now or as soon as it can. */
  function say(message: Omit<Unsent, 'key' | 'to'>): boolean {
    if (closed.value)
      toast(closed.value)
    else
      outbox.add({ ...message, to: partner?.() })
    return !closed.value
  }

  const startAgain = useLater(start, 3000, { covered: true })

  /** Nobody was signed in when it started. */
  let isStranger = false

  async function start(): Promise<void> {
    if (isTakenOver())
      return void (closed.value = otherUser)
    // Without a line or a session his record is out of reach: what he writes is kept for him all the same.
    const account = storage.get('keptFor') || await ownId()
    if (account) {
      const unsent = unsentIn(conversation, account)
      openText(unsent)
      outbox.open(unsent)
    }
    user.value = await whenSignedIn(project.getUserInfo)
    isStranger = !storage.get('token')
    if (user.value) {
      void catchUp()
      connect(user.value.id)
    }
    else if (!isStranger) {
      startAgain()
    }
  }

  /** What a sleeping or covered page has missed is asked for as soon as it is seen. */
  const isSeen = computed(() => visible.value && awake.value && shown())
  watch(isSeen, (seen) => {
    if (seen && isStranger)
      return void start()
    // Whose session had ended before anything could load comes back with another one.
    const isNew = isOutdated()
    if (!seen || !user.value || !(loaded.value || isNew))
      return
    if (isOthers())
      return
    if (isNew)
      closed.value = ''
    // Who was shut out may have been let in again.
    if (isNew || closed.value)
      connect(user.value.id)
    void catchUp()
  })
  const lastSeen = computed(() => isSeen.value ? messages.value.findLast(({ user_id }) => user_id !== user.value?.id)?.id : undefined)
  watch(lastSeen, id => id && calls.see(id))

  /** The very first message is here. */
  const isAll = ref(false)

  /** For a reader at the end: what was said long ago goes, and comes back when he looks for it. */
  function forgetOld() {
    if (messages.value.length <= 2 * KEPT)
      return
    messages.value = messages.value.slice(-KEPT)
    isAll.value = false
  }

  /** What was said before the first message shown. */
  const [older] = useBusy(async () => {
    const first = messages.value[0]
    if (!first || isAll.value || isOthers())
      return
    const reply = await calls.older(first.id)
    // Those that it joins may have gone meanwhile.
    if (reply.code !== 1 || messages.value[0]?.id !== first.id)
      return
    isAll.value = !reply.data.length
    messages.value = merge(reply.data.map(row => row.msg_json), messages.value)
  })

  return { conversation, user, text, messages, isLinkIng, loaded, closed, outbox, say, start, older, isAll, forgetOld }
}
