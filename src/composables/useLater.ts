import { getCurrentScope, onScopeDispose, watch } from 'vue'
import { usePage } from '@/kit'

/**
 * A step that comes some time after it was asked for; asking again starts the time anew.
 *
 * What opens or shows something would surprise a user who has gone on: it ends when its page hides.
 * What saves, loads or tidies up runs on under a `covered` page, and ends when that closes.
 */
export function useLater<Given extends unknown[]>(step: (...given: Given) => unknown, ms: number, { covered = false } = {}) {
  const here = covered ? undefined : usePage().visible
  const scope = getCurrentScope()
  let timer: ReturnType<typeof setTimeout> | undefined

  const stop = () => clearTimeout(timer)
  onScopeDispose(stop)
  if (here)
    watch(here, stop, { flush: 'sync' })

  return (...given: Given) => {
    stop()
    if (scope?.active && (!here || here.value))
      timer = setTimeout(step, ms, ...given)
  }
}
