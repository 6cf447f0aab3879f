import type { WatchSource } from 'vue'
import { onScopeDispose, watch } from 'vue'

/** So long a change may wait until the phone keeps it. */
const PAUSE = 2000

/**
 * Keeps on the phone what somebody is writing, in the way that is given: a moment after he has changed it, and at once
 * when its page closes or the app is put aside, closed or loaded anew. A phone may never come back to it.
 */
export function useKeeping(written: WatchSource | WatchSource[], keep: () => unknown) {
  let waiting: ReturnType<typeof setTimeout> | undefined

  /** What was written until now needs no keeping. */
  function settle() {
    clearTimeout(waiting)
    waiting = undefined
  }

  function keepNow() {
    settle()
    return keep()
  }

  const keepRest = () => void (waiting && keepNow())

  watch(written, () => { waiting ??= setTimeout(keepNow, PAUSE) })
  document.addEventListener('visibilitychange', keepRest)
  addEventListener('pagehide', keepRest)
  onScopeDispose(() => {
    document.removeEventListener('visibilitychange', keepRest)
    removeEventListener('pagehide', keepRest)
    keepRest()
  })

  return { keepNow, settle }
}
