import type { Ref } from 'vue'
import { inject, onBeforeUnmount, onMounted, ref } from 'vue'
import { scrollerKey } from './scroller'

/** Whether an element is on screen, or no further from it than the margin allows. */
export function useNear(element: Readonly<Ref<HTMLElement | null>>, rootMargin: string) {
  const near = ref(false)
  const scroller = inject(scrollerKey, undefined)
  let watcher: IntersectionObserver | undefined

  onMounted(() => {
    watcher = new IntersectionObserver((entries) => {
      near.value = entries.at(-1)!.isIntersecting
    }, { root: scroller?.area.value, rootMargin })
    watcher.observe(element.value!)
  })
  onBeforeUnmount(() => watcher?.disconnect())

  return near
}
