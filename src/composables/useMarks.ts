import type { Reply } from '@contract/call'
import { onScopeDispose } from 'vue'
import { confirm } from '@/kit'
import { api, tools } from '@/utils/core/fun'
import { useBusy } from './useBusy'
import { tellChange } from './useChanges'

interface Mark {
  /** The field that shows the mark, and the one that counts it. */
  flag: string
  counter?: string
  /** A field that only the marked kind of record has: a plan's id may be a post's as well. */
  among: string
  /** Answers whether it is set now. */
  send: (id: number, type: 0 | 1) => Promise<Reply<0 | 1 | boolean>>
}

/** What users mark for themselves. */
const marks = {
  likePlan: {
    flag: 'is_like',
    counter: 'like_number',
    among: 'plan_type',
    send: (plan_id, type) => api.loginPost('plan/Like', 'edit', { plan_id, type }),
  },
  collectPlan: {
    flag: 'is_collect',
    counter: 'collect_number',
    among: 'plan_type',
    send: (plan_id, type) => api.loginPost('plan/Collect', 'edit', { plan_id, type }),
  },
  travelPlan: {
    flag: 'is_ing',
    among: 'plan_type',
    send: (plan_id, type) => api.loginPost('plan/Ing', 'edit', { plan_id, type }),
  },
  likePlanComment: {
    flag: 'is_like',
    counter: 'like_number',
    among: 'wordTime',
    send: (pid, type) => api.loginPost('plan/Like', 'like', { pid, group: 'comment', type }),
  },
  likePostComment: {
    flag: 'is_like',
    counter: 'like_number',
    among: 'wordTime',
    send: (pid, type) => api.loginPost('square/Like', 'like', { pid, group: 'comment', type }),
  },
  likePost: {
    flag: 'is_like',
    counter: 'like_number',
    among: 'video_image',
    send: (pid, type) => api.loginPost('square/Like', 'like', { pid, group: 'square', type }),
  },
  collectPost: {
    flag: 'is_collect',
    counter: 'collect_number',
    among: 'video_image',
    send: (square_id, type) => api.loginPost('square/Collect', 'edit', { square_id, type }),
  },
  follow: {
    flag: 'is_follow',
    among: 'nickname',
    send: (to_user_id, type) => api.loginPost('friend/Follow', 'editFollow', { to_user_id, type }),
  },
} as const satisfies Record<string, Mark>

type Kind = keyof typeof marks
type Target<Given extends Kind> = { id: number } & Record<typeof marks[Given]['flag'], unknown>

/**
 * Sets a mark or takes it back, one at a time. Once the server said yes, every list of the app shows it.
 * The toggle answers what the server said; nothing when all stays as it was. A question comes before the mark is taken back.
 */
export function useMarks<Given extends Kind>(kind: Given, question?: string) {
  const { flag, send }: Mark = marks[kind]

  return useBusy(async (target: Target<Given>) => {
    const marked = !!(target as Record<string, unknown>)[flag]
    if (marked && question && !await confirm({ title: '', content: question, confirmText: '确认' }))
      return undefined
    const reply = await send(target.id, marked ? 0 : 1)
    // Who is led to the login page knows why.
    if (reply.code === 0 && reply.msg)
      void tools.msgbox(reply.msg)
    if (reply.code !== 1)
      return undefined
    const on = !!reply.data
    tellMark(kind, target.id, on)
    show(marks[kind], target, on)
    return { on, msg: reply.msg }
  })
}

const lists = new Set<() => readonly unknown[]>()

/** These records, and those within them, show every mark that is set or taken back while they live. */
export function followMarks(records: () => readonly unknown[]) {
  lists.add(records)
  onScopeDispose(() => lists.delete(records), true)
}

/** For marks that come and go with another deed, such as a follow that ends with a block. */
export function tellMark(kind: Kind, id: number, on: boolean) {
  for (const record of copiesOf(id, marks[kind].among))
    show(marks[kind], record, on)
  // Lists of marked things may miss it.
  tellChange(kind, { id, on })
}

/** Every copy of a record that some list holds. The field `among` is one that only its kind has. */
export function* copiesOf(id: number, among: string): Generator<Record<string, unknown>> {
  for (const records of lists) {
    for (const record of within(records())) {
      if (record.id === id && among in record)
        yield record
    }
  }
}

/** Takes the rows of a record that is gone out of all lists; with `by` those of all that such a user wrote. */
export function takeOut(id: number, among: string, by: 'id' | 'user_id' = 'id') {
  for (const records of lists) {
    const rows = records() as unknown[]
    const isMeant = (row: unknown) => [...within(row, 1)].some(record => record[by] === id && among in record)
    for (let index = rows.findLastIndex(isMeant); index >= 0; index = rows.findLastIndex(isMeant))
      rows.splice(index, 1)
  }
}

function show({ flag, counter }: Mark, record: object, on: boolean) {
  const fields = record as Record<string, unknown>
  if (!(flag in fields) || !!fields[flag] === on)
    return
  fields[flag] = on
  if (counter)
    fields[counter] = Math.max(0, Number(fields[counter]) + (on ? 1 : -1))
}

/** A list's row may be the record itself, or hold it beside its author. */
function* within(value: unknown, depth = 3): Generator<Record<string, unknown>> {
  if (typeof value !== 'object' || value === null)
    return
  yield value as Record<string, unknown>
  if (depth > 0) {
    for (const part of Object.values(value))
      yield* within(part, depth - 1)
  }
}
