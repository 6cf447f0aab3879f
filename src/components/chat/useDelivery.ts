import type { ServerFrame } from '@contract/records/chat'
import type { Conversation } from './conversation'
import { getCurrentScope, onScopeDispose, ref } from 'vue'
import { storage } from '@/kit'
import { chatAddress, websocetObj } from '@/utils/websocet/websocet'
import { callsOf } from './conversation'
import { unsentIn } from './unsent'
import { useOutbox } from './useOutbox'

/** The line into a conversation, and what goes out over it as soon as it stands. */
export function useDelivery(conversation: Conversation, hear: (frame: ServerFrame) => unknown) {
  const { address, ending } = callsOf(conversation)
  const line = websocetObj()
  const outbox = useOutbox(({ key, type, value }) => send('msg', { type, value }, key))
  const isLinkIng = ref(true)
  let token = ''
  const scope = getCurrentScope()

  function send(type: 'msg' | 'msg_link', msg_json: object, key?: string) {
    line.sendMsg(JSON.stringify({ token, ...address, type, msg_json, ...ending, key }))
  }

  function take(text: string) {
    const frame: ServerFrame = JSON.parse(text)
    if (frame.code === 1 && frame.data.key)
      outbox.remove(frame.data.key)
    // The server lets this phone in. What it has already stays one message when it comes again.
    if (frame.code === 2)
      outbox.resume()
    hear(frame)
  }

  /** Takes up what this account has left here. */
  function start(account: number) {
    // The page was left before its reader was known.
    if (!scope?.active)
      return
    token = storage.get('token')
    outbox.open(unsentIn(conversation, account))
    line.sokcet(chatAddress(), take, () => {
      isLinkIng.value = true
      outbox.pause()
    }, () => {
      isLinkIng.value = false
      send('msg_link', { type: '', value: '' })
    })
  }

  function stop() {
    isLinkIng.value = true
    line.stop()
    outbox.pause()
  }

  /** The account was signed in anew since. */
  const isOutdated = () => token !== storage.get('token')

  onScopeDispose(line.stop)
  return { outbox, isLinkIng, start, stop, isOutdated }
}
