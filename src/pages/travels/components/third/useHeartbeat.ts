import type { Editor } from './editor'
import { onScopeDispose } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { api } from '@/utils/core/fun'

const EVERY = 5000

/** Tells the plan's other readers who edits it, also while other pages lie over the editor, and hears when it was saved: `onSaved` is called until it answers true. */
export function useHeartbeat({ id }: Editor, onSaved: () => Promise<boolean>) {
  let timer: ReturnType<typeof setInterval> | undefined
  let savedAt: number | undefined
  // On a line that died, each call without an answer holds one of the few ways to the server.
  const [beat] = useBusy(async () => {
    const reply = await api.post('plan/Edit', 'editData', { plan_id: id.value })
    if (reply.code === 1 && reply.data !== savedAt && (savedAt === undefined || await onSaved()))
      savedAt = reply.data
  })

  function start() {
    clearInterval(timer)
    timer = setInterval(beat, EVERY)
    void beat()
  }

  onScopeDispose(() => clearInterval(timer))
  return start
}
