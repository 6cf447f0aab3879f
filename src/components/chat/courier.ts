import type { EffectScope } from 'vue'
import type { Conversation } from './conversation'
import { effectScope, onScopeDispose, watch } from 'vue'
import { project, whenSignedIn } from '@/utils/core/fun'
import { conversationsWaiting } from './unsent'
import { useDelivery } from './useDelivery'

const nameOf = ({ kind, id }: Conversation) => `${kind} ${id}`

/** Conversations whose pages are open: those send for themselves. */
const open: string[] = []
const underWay = new Map<string, EffectScope>()

function end(name: string) {
  underWay.get(name)?.stop()
  underWay.delete(name)
}

function carry(conversation: Conversation, account: number) {
  const name = nameOf(conversation)
  const scope = effectScope(true)
  underWay.set(name, scope)
  scope.run(() => {
    // What is refused waits for its writer: he is told when he opens the conversation.
    const { outbox, start } = useDelivery(conversation, ({ code }) => code === 0 && end(name))
    start(account)
    watch(() => outbox.waiting.value.every(outbox.isStuck), isDone => isDone && end(name), { immediate: true })
  })
}

/** Brings what was said without a line to all conversations that aren't open. */
export async function sendUnsent() {
  const user = await whenSignedIn(project.getUserInfo)
  for (const conversation of user ? conversationsWaiting(user.id) : []) {
    const name = nameOf(conversation)
    if (!open.includes(name) && !underWay.has(name))
      carry(conversation, user!.id)
  }
}

/** The conversation's own page sends for itself as long as it is there. */
export function useOwnSending(conversation: Conversation) {
  const name = nameOf(conversation)
  end(name)
  open.push(name)
  onScopeDispose(() => {
    open.splice(open.indexOf(name), 1)
    void sendUnsent()
  })
}
