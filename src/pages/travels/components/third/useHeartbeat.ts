import type { Editor } from './editor'
import { ref, watch } from 'vue'
import { useAwake } from '@/composables/useAwake'
import { useBusy } from '@/composables/useBusy'
import { api } from '@/utils/core/fun'

const EVERY = 5000

/**
 * Tells the plan's other readers who edits it, also while other pages of the app lie over the editor, and hears when it was
 * saved: `onSaved` is called until it answers true.
 */
export function useHeartbeat({ id }: Editor, onSaved: () => Promise<boolean>) {
  const awake = useAwake()
  let savedAt: number | undefined
  // On a line that died, each call without an answer holds one of the few ways to the server.
  const [beat] = useBusy(async () => {
    const reply = await api.post('plan/Edit', 'editData', { plan_id: id.value })
    if (reply.code === 1 && reply.data !== savedAt && (savedAt === undefined || await onSaved()))
      savedAt = reply.data
  })

  const isOpen = ref(false)
  // Nobody edits while the phone sleeps or shows another app, and a new plan is nobody else's until it is saved.
  watch(() => isOpen.value && awake.value && id.value > 0, (isEdited, _, onCleanup) => {
    if (!isEdited)
      return
    const timer = setInterval(beat, EVERY)
    onCleanup(() => clearInterval(timer))
    void beat()
  })

  return () => { isOpen.value = true }
}
