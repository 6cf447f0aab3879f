import type { ChatMessage } from '@contract/records/chat'
import { api } from '@/utils/core/fun'

/** Whom one talks with: another user, or the members of a plan. */
export type Conversation = { kind: 'user', id: number } | { kind: 'plan', id: number }

/** What the two kinds of conversation ask the server in different words. */
export function callsOf({ kind, id }: Conversation) {
  return kind === 'plan'
    ? {
        address: { plan_id: id },
        ending: { form_type: 'plan' },
        newer: (log_msg_id?: number) => api.loginPost('chat/Log', 'getPlanLog', { plan_id: id, log_msg_id }),
        older: (log_msg_id: number) => api.loginPost('chat/Log', 'getOldPlanLog', { plan_id: id, log_msg_id }),
        see: () => void api.ownPost('chat/Log', 'seePlanLog', { plan_id: id }),
      }
    : {
        address: { to_user_id: String(id) },
        ending: {},
        newer: (log_msg_id?: number) => api.loginPost('chat/Log', 'getFriendLog', { msg_user_id: id, log_msg_id }),
        older: (log_msg_id: number) => api.loginPost('chat/Log', 'getOldLog', { msg_user_id: id, log_msg_id }),
        see: (log_msg_id: number) => void api.ownPost('chat/Log', 'seeLog', { msg_user_id: id, log_msg_id }),
      }
}

/** Old and new messages in one line, each once. */
export function merge(shown: ChatMessage[], more: ChatMessage[]): ChatMessage[] {
  const byId = new Map([...shown, ...more].map(message => [message.id, message]))
  return [...byId.values()].sort((a, b) => a.id - b.id)
}
