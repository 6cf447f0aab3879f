import type { Ref } from 'vue'
import { inject, onMounted, ref, watch } from 'vue'
import { scrollerKey } from './scroller'

/** Whether an element is on screen, or no further from it than the margin allows. */
export function useNear(element: Readonly<Ref<HTMLElement | null>>, rootMargin: string) {
  const near = ref(false)
  const scroller = inject(scrollerKey, undefined)

  // The page may put another element in its place.
  onMounted(() => watch(element, (current, _, onCleanup) => {
    if (!current)
      return void (near.value = false)
    const watcher = new IntersectionObserver((entries) => {
      near.value = entries.at(-1)!.isIntersecting
    }, { root: scroller?.area.value, rootMargin })
    watcher.observe(current)
    onCleanup(() => watcher.disconnect())
  }, { immediate: true, flush: 'post' }))

  return near
}
