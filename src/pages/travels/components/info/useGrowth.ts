import type { Ref } from 'vue'
import { inject, onBeforeUnmount, onMounted, ref, watch } from 'vue'
import { scrollerKey } from '@/kit'

/**
 * A long list draws itself piece by piece, one a frame, for as long as its end is near the screen:
 * it opens at once, and scrolling never waits for what is far below.
 */
export function useGrowth(total: () => number, end: Readonly<Ref<HTMLElement | null>>) {
  const drawn = ref(Math.min(2, total()))
  const near = ref(false)
  const scroller = inject(scrollerKey, undefined)
  let watcher: IntersectionObserver | undefined
  let frame = 0

  onMounted(() => {
    const options = { root: scroller?.area.value, rootMargin: '0px 0px 150% 0px' }
    watcher = new IntersectionObserver((entries) => { near.value = entries.at(-1)!.isIntersecting }, options)
    watcher.observe(end.value!)
  })

  function drawTo(count: number) {
    drawn.value = Math.min(Math.max(drawn.value, count), total())
  }

  watch([near, drawn, total], () => {
    cancelAnimationFrame(frame)
    if (near.value && drawn.value < total())
      frame = requestAnimationFrame(() => drawTo(drawn.value + 1))
  })

  onBeforeUnmount(() => {
    watcher?.disconnect()
    cancelAnimationFrame(frame)
  })

  return { drawn, drawTo }
}
