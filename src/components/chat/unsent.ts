import type { Sending } from '@contract/records/chat'
import type { Person } from '@contract/records/user'
import type { Conversation } from './conversation'
import { shallowRef } from 'vue'
import { storage } from '@/kit'

/** A message on its way: it stays on the phone until the server has it. */
export interface Unsent {
  key: string
  type: Sending['type']
  /** Absent while its file is being uploaded. */
  value?: Sending['value']
  /** The picked picture or video. */
  file?: string
  /** Whom it is for, as far as he was known. */
  to?: Pick<Person, 'avatar' | 'nickname'>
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

const outbox = () => storage.get('chatOutbox') || {}
/** All that is on its way from this phone. */
const onItsWay = shallowRef(outbox())

/** What an account has left unsaid in one conversation. */
export function unsentIn({ kind, id }: Conversation, account: number) {
  const name: Name = `${account}-${kind}-${id}`
  const texts = () => storage.get('chatInputCache') || {}
  return {
    text: () => texts()[name]?.value ?? '',
    keepText: (value: string) => storage.set('chatInputCache', { ...texts(), [name]: { value } }),
    messages: () => onItsWay.value[name] ?? [],
    changeMessages: (edit: (messages: Unsent[]) => Unsent[]) => {
      const all = outbox()
      const messages = edit(all[name] ?? [])
      storage.set('chatOutbox', { ...all, [name]: messages.length ? messages : undefined! })
      onItsWay.value = outbox()
    },
  }
}

/** The conversations in which something of an account is on its way, with its last message. */
export function conversationsWaiting(account: number): (Conversation & { last: Unsent })[] {
  return Object.entries(onItsWay.value).flatMap(([name, messages]) => {
    const [owner, kind, id] = name.split('-') as [string, Conversation['kind'], string]
    const last = messages.at(-1)
    return Number(owner) === account && last ? { kind, id: Number(id), last } : []
  })
}

const names: Partial<Record<Unsent['type'], string>> = { image: '[图片]', video: '[视频]', note: '[笔记]', plan: '[计划]', user: '[名片]', map: '[位置]' }

/** A message in one line, as the list of conversations has those that have arrived. */
export const wordsOf = ({ type, value }: Unsent) => names[type] ?? String(value)
