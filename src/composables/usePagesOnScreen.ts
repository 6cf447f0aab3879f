import { getCurrentInstance, hasInjectionContext, inject, watch } from 'vue'
import { afterPaint, scrollerKey } from '@/kit'

/** Which pages of a list its reader has before him, by the length that the scrolled content had when each had come. */
export function usePagesOnScreen(moved: () => void) {
  const scroller = hasInjectionContext() ? inject(scrollerKey, undefined) : undefined
  const list = getCurrentInstance()?.proxy
  const length = () => scroller?.content.value?.offsetHeight ?? 0
  let ends: number[] = []

  watch(() => scroller?.area.value, (area, _, onCleanup) => {
    area?.addEventListener('scroll', moved, { passive: true })
    onCleanup(() => area?.removeEventListener('scroll', moved))
  }, { immediate: true })

  /** The list ends with this page now. Once it is painted its length costs nothing. */
  function came(page: number) {
    if (!scroller)
      return
    afterPaint(() => {
      ends = [...ends.slice(0, page - 1), length()]
      moved()
    })
  }

  /** Lists stand side by side under their tabs. */
  function isBeside(area: Element) {
    const { left, right } = area.getBoundingClientRect()
    const own = (list?.$el as Node | undefined)?.parentElement?.getBoundingClientRect()
    return !!own && (own.right <= left || own.left >= right)
  }

  /** The first and the last one; nothing where that can't be told. */
  function onScreen(): [first: number, last: number] | undefined {
    const area = scroller?.area.value
    const end = ends.at(-1)
    // What stands around the list may have changed it a little.
    if (!area?.clientHeight || !end || Math.abs(length() - end) > end / 5 || isBeside(area))
      return undefined
    const pageAt = (offset: number) => ends.findIndex(end => end > offset) + 1 || ends.length
    return [pageAt(area.scrollTop), pageAt(area.scrollTop + area.clientHeight)]
  }

  return { came, onScreen }
}
