import type { FieldsOf } from '@contract/call'
import type { Calls } from '@contract/calls'
import type { Person } from '@contract/records/user'
import { shallowRef } from 'vue'
import { bigStorage, storage } from '@/kit'
import { api, isLost, project, uploads } from '@/utils/core/fun'

export type BillModel = FieldsOf<Calls['plan/bill/Log editData']>['model']

/** An expense that was typed and isn't on the server yet. */
export interface BillDraft {
  /** Names its writing, at the server too. */
  key: string
  /** Its pictures may still lie on the phone. */
  model: BillModel
  payer: Person | undefined
  /** Why the server doesn't take it; without one it waits for a line. */
  refusal?: string
}

type DraftName = `bill-draft:${string}`

declare module '@/kit/storage/keys' {
  interface BigStored {
    [name: DraftName]: BillDraft
  }
  interface Stored {
    /** Some expense isn't on the server yet, so that the next start looks for it. */
    billsWait: boolean
  }
}

/** What the own account has left on this phone; the next user never meets it. */
export const billDrafts = shallowRef<BillDraft[]>([])

const nameOf = (user: number, key: string): DraftName => `bill-draft:${user}:${key}`
const ownId = async () => (await project.getUserInfo())?.id ?? 0

export async function readBillDrafts(): Promise<BillDraft[]> {
  const all = nameOf(await ownId(), '')
  const names = (await bigStorage.keys()).filter((name): name is DraftName => name.startsWith(all))
  const drafts = await Promise.all(names.map(name => bigStorage.get(name)))
  billDrafts.value = drafts.filter(draft => draft !== '').sort((a, b) => Number(b.model.pay_time) - Number(a.model.pay_time))
  storage.set('billsWait', billDrafts.value.length > 0)
  return billDrafts.value
}

export async function keepBillDraft(draft: BillDraft): Promise<boolean> {
  const kept = await bigStorage.set(nameOf(await ownId(), draft.key), draft)
  await readBillDrafts()
  return kept
}

export async function dropBillDraft(key: string) {
  await bigStorage.remove(nameOf(await ownId(), key))
  await readBillDrafts()
}

/** However often it is sent, the server has it once. */
export const sendBill = ({ key, model }: BillDraft) => api.post('plan/bill/Log', 'editData', { model, key })

let sending = false

/** Whenever the app has a line: all that waits for one. What the server refuses stays, with its reason. */
export async function sendBillDrafts() {
  if (sending || !storage.get('token'))
    return
  sending = true
  for (const draft of await readBillDrafts()) {
    if (draft.refusal)
      continue
    const { value: model, failure } = await uploads.sent(draft.model, true)
    const reply = failure ?? await sendBill({ ...draft, model })
    if (reply.code === 1)
      await dropBillDraft(draft.key)
    else if (isLost(reply) || reply.code !== 0)
      break
    else
      await keepBillDraft({ ...draft, refusal: reply.msg || '发送失败' })
  }
  sending = false
}
