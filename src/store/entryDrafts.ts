import type { FieldsOf, Reply } from '@contract/call'
import type { Calls } from '@contract/calls'
import type { Person } from '@contract/records/user'
import { shallowRef } from 'vue'
import { bigStorage, storage } from '@/kit'
import { api, isLost, lostReply, ownId, uploads } from '@/utils/core/fun'
import { tellChange } from './changes'

export type BillModel = FieldsOf<Calls['plan/bill/Log editData']>['model']
export type DiaryModel = FieldsOf<Calls['plan/Comment addData']>['model']

interface Draft<Model> {
  /** Names its writing, at the server too. */
  key: string
  /** Whose it is, since he has sent it: somebody else may have signed in when its pictures are up. */
  owner?: number
  /** Its pictures may still lie on the phone. */
  model: Model
  /** Why the server doesn't take it; without one it waits for a line. */
  refusal?: string
}
export interface BillDraft extends Draft<BillModel> {
  /** Absent in what earlier versions have kept. */
  kind?: 'bill'
  payer: Person | undefined
  /** Who was in the plan as its writer knew it, to show whom he named when one of them has left. */
  people?: Person[]
}
export interface DiaryDraft extends Draft<DiaryModel> {
  kind: 'diary'
}

/** An entry of a trip's expense book or diary that was written and isn't on the server yet. */
export type EntryDraft = BillDraft | DiaryDraft

type DraftName = `${'bill' | 'diary'}-draft:${string}`

declare module '@/kit/storage/keys' {
  interface BigStored {
    [name: DraftName]: EntryDraft
  }
  interface Stored {
    /** Somebody's entry isn't on the server yet, so that the next start looks for it. */
    entriesWait: boolean
    /** The same, as earlier versions have noted it for expenses. */
    billsWait: boolean
  }
}

/** What the own account has left on this phone; the next user never meets it. */
export const entryDrafts = shallowRef<EntryDraft[]>([])

const isEntry = (name: string): name is DraftName => /^(?:bill|diary)-draft:/.test(name)
const nameOf = async ({ kind = 'bill', key, owner }: EntryDraft): Promise<DraftName> => `${kind}-draft:${owner ?? await ownId()}:${key}`
const timeOf = (draft: EntryDraft) => Number(draft.kind === 'diary' ? draft.model.user_ing_time : draft.model.pay_time)

export async function readEntryDrafts(): Promise<EntryDraft[]> {
  const user = await ownId()
  const names = (await bigStorage.keys()).filter(isEntry)
  const drafts = await Promise.all(names.filter(name => name.includes(`:${user}:`)).map(name => bigStorage.get(name)))
  entryDrafts.value = drafts.filter(draft => draft !== '').sort((a, b) => timeOf(b) - timeOf(a))
  storage.set('entriesWait', names.length > 0)
  return entryDrafts.value
}

export async function keepEntry(draft: EntryDraft) {
  // Others may change a stored expense meanwhile: what comes late would wipe that.
  if (draft.kind !== 'diary' && Number(draft.model.id) > 0)
    return
  await bigStorage.set(await nameOf(draft), draft)
  await readEntryDrafts()
}

export async function dropEntry(draft: EntryDraft) {
  await bigStorage.remove(await nameOf(draft))
  await readEntryDrafts()
}

function post(draft: EntryDraft): Promise<Reply<unknown>> {
  return draft.kind === 'diary'
    ? api.post('plan/Comment', 'addData', { model: draft.model, key: draft.key })
    : api.post('plan/bill/Log', 'editData', { model: draft.model, key: draft.key })
}

/**
 * Sends an entry, its pictures first. Until the server has it, it stays on the phone with what has gone up already.
 * However often it is sent, the server has it once. Whoever isn't signed in any more finds it waiting when he is back.
 * `isOver` tells that somebody else sends it now.
 */
export async function sendEntry(draft: EntryDraft, isOver = () => false): Promise<Reply<unknown>> {
  await keepEntry(draft)
  const { failure } = await uploads.sent(draft.model, true)
  const sent = uploads.filled(draft)
  const isHere = draft.owner === undefined || draft.owner === await ownId()
  const reply = failure ?? (isOver() || !isHere ? lostReply : await post(sent))
  if (reply.code === 1)
    tellChange(draft.kind ?? 'bill')
  if (isOver())
    return reply
  if (reply.code === 1)
    await dropEntry(draft)
  else
    await keepEntry(reply.code === 0 && !isLost(reply) ? { ...sent, refusal: reply.msg || '发送失败' } : sent)
  return reply
}

/** Entries that are open in a form: they go out from there. */
const held = new Set<string>()

/** Answers how to let go of it: if it isn't sent by then, it goes out by itself. */
export function holdEntry(key: string) {
  held.add(key)
  return () => {
    held.delete(key)
    void sendEntryDrafts()
  }
}

let sending = false

/** Whenever the app has a line: all that waits for one. What the server refuses stays, with its reason. */
export async function sendEntryDrafts() {
  if (sending || !storage.get('token'))
    return
  sending = true
  try {
    for (const draft of await readEntryDrafts()) {
      const isHeld = () => held.has(draft.key)
      const reply = !draft.refusal && !isHeld() && await sendEntry(draft, isHeld)
      if (reply && (isLost(reply) || reply.code > 1))
        break
    }
  }
  finally {
    sending = false
  }
}
