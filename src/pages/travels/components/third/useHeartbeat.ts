import type { Editor } from './editor'
import { onScopeDispose } from 'vue'
import { api } from '@/utils/core/fun'

const EVERY = 5000

/** Tells the plan's other readers who edits it, also while other pages lie over the editor. */
export function useHeartbeat({ id }: Editor) {
  let timer: ReturnType<typeof setInterval> | undefined
  const beat = () => void api.post('plan/Edit', 'editData', { plan_id: id.value })

  function start() {
    clearInterval(timer)
    timer = setInterval(beat, EVERY)
    beat()
  }

  onScopeDispose(() => clearInterval(timer))
  return start
}
