import { onMounted, onUnmounted, ref } from 'vue'

/** What begins a touch, and what scrolls by hand. */
const signs = ['pointerdown', 'touchmove', 'wheel'] as const

/**
 * What floats over a page makes way while its reader goes on down, and is back when he turns or comes to the end.
 * Give `scrolled` to the page's element as `@scroll.capture.passive`: it hears every area within.
 */
export function useMakeWay() {
  const away = ref(false)
  const offsets = new WeakMap<Element, number>()
  /** After a mere tap it is the app that scrolls. */
  let byHand = false

  function listen({ type }: Event) {
    byHand = type !== 'pointerdown'
  }
  onMounted(() => signs.forEach(sign => window.addEventListener(sign, listen, { capture: true, passive: true })))
  onUnmounted(() => signs.forEach(sign => window.removeEventListener(sign, listen, true)))

  function scrolled({ target }: Event) {
    if (!(target instanceof Element))
      return
    const { scrollTop, clientHeight, scrollHeight } = target
    const moved = scrollTop - (offsets.get(target) ?? 0)
    // A trembling finger doesn't count, nor does a strip that moves sideways.
    if (Math.abs(moved) < 6)
      return
    offsets.set(target, scrollTop)
    const atEnd = scrollTop + clientHeight > scrollHeight - 40
    away.value = byHand && moved > 0 && !atEnd
  }

  return { away, scrolled }
}
