import { hasInjectionContext, inject, nextTick, watch } from 'vue'
import { scrollerKey } from '@/kit'

/** Which pages of a list its reader has before him, by the length that the scrolled content had when each had come. */
export function usePagesOnScreen(moved: () => void) {
  const scroller = hasInjectionContext() ? inject(scrollerKey, undefined) : undefined
  const length = () => scroller?.content.value?.offsetHeight ?? 0
  let ends: number[] = []

  if (scroller) {
    watch(scroller.area, (area, _, onCleanup) => {
      area?.addEventListener('scroll', moved, { passive: true })
      onCleanup(() => area?.removeEventListener('scroll', moved))
    }, { immediate: true })
  }

  /** The list ends with this page now. */
  async function came(page: number) {
    await nextTick()
    ends = [...ends.slice(0, page - 1), length()]
  }

  /** The first and the last one; nothing where that can't be told, as of a list that stands behind another tab. */
  function onScreen(): [first: number, last: number] | undefined {
    const area = scroller?.area.value
    const end = ends.at(-1)
    if (!area?.clientHeight || !end || Math.abs(length() - end) > end / 5)
      return undefined
    const pageAt = (offset: number) => ends.findIndex(end => end > offset) + 1 || ends.length
    return [pageAt(area.scrollTop), pageAt(area.scrollTop + area.clientHeight)]
  }

  return { came, onScreen }
}
