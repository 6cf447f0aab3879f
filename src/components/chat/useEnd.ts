import type { Ref } from 'vue'
import { ref, watch } from 'vue'

const NEAR = 60

/** Keeps the end of a scrolled element in view whatever changes its size or what it holds, for as long as the reader hasn't scrolled away from it. */
export function useEnd(inner: Ref<HTMLElement | null | undefined>) {
  const isAtEnd = ref(true)
  let view: HTMLElement | null = null

  const goToEnd = () => {
    isAtEnd.value = true
    // Nothing scrolls in a hidden pane, or in one that is just closing.
    if (view?.clientHeight)
      view.scrollTop = view.scrollHeight
  }
  const sizes = new ResizeObserver(() => isAtEnd.value && goToEnd())

  watch(inner, (element, _, onCleanup) => {
    view = element?.closest<HTMLElement>('.scroll-area') ?? null
    if (!element || !view)
      return
    sizes.observe(element)
    sizes.observe(view)
    onCleanup(() => sizes.disconnect())
  }, { flush: 'post' })

  function scrolled() {
    if (view?.clientHeight)
      isAtEnd.value = view.scrollHeight - view.scrollTop - view.clientHeight < NEAR
  }

  return { scrolled, goToEnd, isAtEnd }
}
