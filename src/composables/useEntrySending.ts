import type { EntryDraft } from '@/store/entryDrafts'
import { onScopeDispose, watch } from 'vue'
import { alert, storage, toast } from '@/kit'
import { entryDrafts, holdEntry, keepEntry, sendEntry } from '@/store/entryDrafts'
import { ownId, uploads } from '@/utils/core/fun'
import { useBusy } from './useBusy'

/**
 * For the form of one expense or diary post: sends it as it stands then, and says what became of it. Answers whether
 * it needs its form no longer: the server has it, or gets it as soon as there is a line.
 */
export function useEntrySending(key: string, entry: () => EntryDraft) {
  const letGo = holdEntry(key)

  const [send, sending] = useBusy(async (): Promise<boolean> => {
    const owner = storage.get('keptFor') || await ownId()
    const written = () => ({ ...entry(), owner })
    // From now on it goes out by itself, should the app close.
    await keepEntry(written())
    // Its writer may write on meanwhile.
    await uploads.sent(entry().model, true)
    const { code, msg } = await sendEntry(written())
    const waits = entryDrafts.value.some(one => one.key === key && !one.refusal)
    if (code === 1)
      toast(msg ?? '')
    else if (code === 0 && waits)
      toast('暂无网络，联网后自动发送')
    else if (code === 0)
      await alert(msg ?? '')
    // Who hasn't signed in, or has to bind a number first, finds it as he left it.
    return code === 1 || (waits && code === 0)
  })

  onScopeDispose(() => sending.value ? watch(sending, letGo, { once: true }) : letGo())

  return { send, sending }
}
