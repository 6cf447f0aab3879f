import type { Ref } from 'vue'
import { onBeforeUnmount, onMounted, ref, watch } from 'vue'
import { useNear } from '@/kit'

/** Between two frames, where the browser can tell. */
const whenIdle = (run: () => void) => 'requestIdleCallback' in window ? requestIdleCallback(run, { timeout: 120 }) : setTimeout(run, 30)

/** So many fit between two frames of a slow phone. */
const STEP = 2
/** Who hasn't moved for so long, in ms, is reading. */
const PAUSE = 200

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

  let movedAt = 0
  const moved = () => { movedAt = performance.now() }
  onMounted(() => addEventListener('scroll', moved, { capture: true, passive: true }))
  onBeforeUnmount(() => removeEventListener('scroll', moved, { capture: true }))

  watch([wanted, drawn, total], (_, __, onCleanup) => {
    let current = true
    onCleanup(() => { current = false })

    function grow() {
      if (!current || !wanted.value || drawn.value >= total())
        return
      if (urgent.value || performance.now() - movedAt > PAUSE)
        drawn.value = Math.min(drawn.value + STEP, total())
      else
        setTimeout(whenIdle, PAUSE / 4, grow)
    }
    whenIdle(grow)
  })

  return drawn
}
