import { onScopeDispose, ref, watch } from 'vue'
import { onShow } from '@/kit'
import { time } from '@/utils/core/fun'
import { useAwake } from './useAwake'

/** The day by the phone's own clock, as YYYY-MM-DD: it can end while a page is open, or while the phone sleeps. */
export function useToday() {
  const today = ref(time.today())
  const look = () => { today.value = time.today() }
  onShow(look)
  watch(useAwake(), look)
  const timer = setInterval(look, 10_000)
  onScopeDispose(() => clearInterval(timer))
  return today
}
