import type { Reply } from '@contract/call'
import type { Ref } from 'vue'
import { computed, ref } from 'vue'
import { isLost } from '@/utils/core/fun'
import { useLatest } from './useLatest'
import { useLost } from './useLost'
import { followMarks } from './useMarks'

/** What the server tells of a closed plan is no record. */
interface Refused { code: 3, msg?: string, data: unknown }

/**
 * The one record that a page is about. What is shown stays while it loads anew, and when that fails.
 * A form fills its fields in `arrived`, which also hears of what comes when somebody has tried again after a lost line.
 * For something new it has no `load`, and nothing to wait for.
 */
export function useRecord<Data>(load: (() => Promise<Reply<Data> | Refused>) | undefined, arrived?: (record: Data) => unknown) {
  const record = ref() as Ref<Data | undefined>
  followMarks(() => [record.value])
  const state = ref<'loading' | 'there' | 'gone' | 'lost'>(load ? 'loading' : 'there')
  /** The server's word on what is gone. */
  const word = ref('')
  const ask = load && useLatest(load)
  const lost = useLost(reload)

  async function reload(): Promise<Data | undefined> {
    if (!ask)
      return undefined
    if (!record.value)
      state.value = 'loading'
    const reply = await ask()
    if (!reply)
      return undefined
    if (reply.code === 1) {
      record.value = reply.data
      arrived?.(reply.data)
    }
    word.value = reply.msg ?? ''
    lost.value = isLost(reply)
    state.value = record.value ? 'there' : lost.value ? 'lost' : 'gone'
    return reply.code === 1 ? reply.data : undefined
  }

  /** All that `RecordFrame` wants to know. */
  const frame = computed(() => ({ state: state.value, word: word.value, retry: reload }))

  return { record, frame, reload }
}
