import type { Entries } from '@/store/entries'
import type { Writing } from '@/store/writings'
import { onScopeDispose, shallowRef } from 'vue'
import { storage, usePage } from '@/kit'
import { takeOverForm } from '@/store/earlierWritings'
import { hold } from '@/store/holds'
import { keepWriting, letGo, readWritings } from '@/store/writings'
import { ownId, tellTakenOver } from '@/utils/core/fun'
import { newKey } from '@/utils/core/fun/newKey'

interface Written<Value extends object> {
  /** The name of its form, … */
  form: string
  /** … and further ones that it may have been begun under. */
  earlier: string[]
  /** The entry that it is sent as, which may wait for a line. */
  kind?: keyof Entries
  /** The key of one that waits already. */
  draft?: string
  /** What stands in the form now, and what would stand there without its writer. */
  words: () => Pick<Writing<Value>, 'from' | 'value'>
}

/**
 * The piece of writing that stands in a form, as the phone keeps it. No other place takes it before the form has closed,
 * and before what is done `during` that has ended.
 */
export function useHeldWriting<Value extends object>({ form, earlier, kind, draft, words }: Written<Value>) {
  /** All that is known of it beside the words. */
  const label = shallowRef<Omit<Writing<Value>, 'from' | 'value'>>({ key: draft ?? newKey(), owner: 0, form, kind })
  const mark = (fields: Partial<typeof label.value>) => { label.value = { ...label.value, ...fields } }
  const writing = (): Writing<Value> => ({ ...label.value, ...words() })
  async function keep(): Promise<boolean> {
    // On a page that a stranger has opened, he may have signed in in another window since.
    mark({ owner: label.value.owner || storage.get('keptFor') || 0 })
    return !!label.value.owner && await keepWriting(writing())
  }
  /** As what goes out by itself was sent. */
  const waiting = () => kind && label.value.sent

  let held = ''
  let isClosed = false
  async function take(key: string): Promise<boolean> {
    if (isClosed || !await hold(key))
      return false
    held = key
    // It may have closed meanwhile.
    if (isClosed)
      letGo(held)
    return !isClosed
  }

  /** What was begun before and stands in no other form. */
  async function find(isOurs: (writing: Writing) => boolean): Promise<Writing<Value> | undefined> {
    // On a page of before, a sheet would show and keep another's drafts.
    void tellTakenOver()
    // Whose session has ended is on his way through the login, and comes back to this page.
    const owner = storage.get('keptFor') || await ownId() || 0
    mark({ owner })
    for (const name of owner ? [form, ...earlier] : [])
      await takeOverForm(owner, name)
    for (const writing of owner ? await readWritings() : []) {
      if (isOurs(writing) && await take(writing.key))
        return writing
    }
    if (!draft)
      await take(label.value.key)
    return undefined
  }

  /** What he writes from now on is another thing. */
  function renew() {
    letGo(held)
    label.value = { key: newKey(), owner: label.value.owner, form, kind }
    void take(label.value.key)
  }

  let underway: Promise<unknown> = Promise.resolve()
  function during<Result>(work: () => Promise<Result>): Promise<Result> {
    const result = work()
    underway = Promise.allSettled([underway, result])
    return result
  }
  async function end() {
    for (let last; last !== underway;)
      await (last = underway)
    letGo(held)
  }
  onScopeDispose(() => {
    isClosed = true
    void end()
  })

  /** Something may be picked for it on a page above: should the phone end the app there, it waits for him. */
  function setAway(isAway?: true) {
    if (!waiting() || label.value.isAway === isAway)
      return
    mark({ isAway })
    void keep()
  }
  if (kind) {
    const { hooks } = usePage()
    hooks.hide.add(() => setAway(true))
    hooks.show.add(() => setAway())
    hooks.unload.add(() => setAway())
  }

  return { label, mark, writing, keep, waiting, find, renew, during, isClosed: () => isClosed, setAway }
}
