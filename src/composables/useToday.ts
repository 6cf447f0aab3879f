import { chinaDay } from '@contract/momentText'
import { onScopeDispose, readonly, ref, watch } from 'vue'
import { onShow } from '@/kit'
import { time } from '@/utils/core/fun'
import { useAwake } from './useAwake'

/** By the phone's own clock, and by China's, which texts from the server follow. */
const days = { phone: ref(''), china: ref('') }
function look() {
  days.phone.value = time.today()
  days.china.value = chinaDay()
}

/** Whoever shows the day; one clock serves them all. */
let watchers = 0
let timer: ReturnType<typeof setInterval> | undefined

/** The day, as YYYY-MM-DD: it can end while a page is open, or while the phone sleeps. */
export function useToday(clock: keyof typeof days = 'phone') {
  look()
  onShow(look)
  watch(useAwake(), look)
  if (!watchers++)
    timer = setInterval(look, 10_000)
  onScopeDispose(() => --watchers || clearInterval(timer))
  return readonly(days[clock])
}
