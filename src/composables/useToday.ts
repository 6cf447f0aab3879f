import { onScopeDispose, readonly, ref, watch } from 'vue'
import { onShow } from '@/kit'
import { time } from '@/utils/core/fun'
import { useAwake } from './useAwake'

const today = ref(time.today())
function look() { today.value = time.today() }

/** Whoever shows the day; one clock serves them all. */
let watchers = 0
let timer: ReturnType<typeof setInterval> | undefined

/** The day by the phone's own clock, as YYYY-MM-DD: it can end while a page is open, or while the phone sleeps. */
export function useToday() {
  look()
  onShow(look)
  watch(useAwake(), look)
  if (!watchers++)
    timer = setInterval(look, 10_000)
  onScopeDispose(() => --watchers || clearInterval(timer))
  return readonly(today)
}
