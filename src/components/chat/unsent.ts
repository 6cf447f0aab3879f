import type { Sending } from '@contract/records/chat'
import type { Conversation } from './conversation'
import { storage } from '@/kit'

/** A message on its way: it stays on the phone until the server has it. */
export interface Unsent {
  key: string
  type: Sending['type']
  /** Absent while its file is being uploaded. */
  value?: Sending['value']
  /** The picked picture or video. */
  file?: string
}

type Name = `${number}-${Conversation['kind']}-${number}`

declare module '@/kit/storage/keys' {
  interface Stored {
    /** What was typed into conversations and not sent. */
    chatInputCache: Record<string, { value: string }>
    /** What was sent and hasn't arrived. */
    chatOutbox: Record<string, Unsent[]>
  }
}

/** What an account has left unsaid in one conversation. */
export function unsentIn({ kind, id }: Conversation, account: number) {
  const name: Name = `${account}-${kind}-${id}`
  const texts = () => storage.get('chatInputCache') || {}
  const outbox = () => storage.get('chatOutbox') || {}
  return {
    text: () => texts()[name]?.value ?? '',
    keepText: (value: string) => storage.set('chatInputCache', { ...texts(), [name]: { value } }),
    messages: () => outbox()[name] ?? [],
    keepMessages: (messages: Unsent[]) => storage.set('chatOutbox', { ...outbox(), [name]: messages.length ? messages : undefined! }),
  }
}
