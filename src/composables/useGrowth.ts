import type { Ref } from 'vue'
import { ref, watch } from 'vue'
import { useNear, whenResting } from '@/kit'

/** So many fit between two frames of a slow phone. */
const STEP = 2

/**
 * A long list opens at once and draws itself piece by piece, many screens ahead, while its reader reads:
 * scrolling then finds it there. While he scrolls, it grows only when its end comes near.
 */
export function useGrowth(total: () => number, end: Readonly<Ref<HTMLElement | null>>) {
  const drawn = ref(Math.min(STEP, total()))
  const wanted = useNear(end, '0px 0px 1500% 0px')
  const urgent = useNear(end, '0px 0px 200% 0px')

  // What is added to a list that stands there whole puts nothing out of sight, not even for a moment.
  watch(total, (now, before) => {
    if (drawn.value >= before)
      drawn.value = Math.min(before + STEP, now)
  }, { flush: 'sync' })

  watch([wanted, drawn, total], (_, __, onCleanup) => {
    let current = true
    onCleanup(() => { current = false })

    if (wanted.value && drawn.value < total())
      whenResting(() => current && (drawn.value = Math.min(drawn.value + STEP, total())), () => urgent.value || !current)
  })

  return drawn
}
