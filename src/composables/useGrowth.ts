import type { Ref } from 'vue'
import { ref, watch } from 'vue'
import { useNear } from '@/kit'

/** Between two frames, where the browser can tell. */
const whenIdle = (run: () => void) => 'requestIdleCallback' in window ? requestIdleCallback(run, { timeout: 120 }) : setTimeout(run, 30)

/** So many fit between two frames of a slow phone. */
const STEP = 2

/**
 * A long list draws itself piece by piece for as long as its end is less than three screens away:
 * it opens at once, and scrolling never waits for what is far below.
 */
export function useGrowth(total: () => number, end: Readonly<Ref<HTMLElement | null>>) {
  const drawn = ref(Math.min(STEP, total()))
  const near = useNear(end, '0px 0px 300% 0px')

  watch([near, drawn, total], (_, __, onCleanup) => {
    if (!near.value || drawn.value >= total())
      return
    let wanted = true
    whenIdle(() => wanted && (drawn.value = Math.min(drawn.value + STEP, total())))
    onCleanup(() => { wanted = false })
  })

  return drawn
}
