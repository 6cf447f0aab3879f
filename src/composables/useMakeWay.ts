import { ref } from 'vue'

/**
 * What floats over a page makes way while its reader goes on down, and is back when he turns or comes to the end.
 * Give `scrolled` to the page's element as `@scroll.capture.passive`: it hears every area within.
 */
export function useMakeWay() {
  const away = ref(false)
  const offsets = new WeakMap<Element, number>()

  function scrolled({ target }: Event) {
    if (!(target instanceof Element))
      return
    const { scrollTop, clientHeight, scrollHeight } = target
    const moved = scrollTop - (offsets.get(target) ?? 0)
    // A trembling finger doesn't count, nor does a strip that moves sideways.
    if (Math.abs(moved) < 6)
      return
    offsets.set(target, scrollTop)
    const leapt = moved > clientHeight / 2
    const atEnd = scrollTop + clientHeight > scrollHeight - 40
    away.value = moved > 0 && !leapt && !atEnd
  }

  return { away, scrolled }
}
