import type { Ref } from 'vue'
import { computed, readonly, ref, watch } from 'vue'

/** From here on letting go refreshes; in px of the spinner's way. */
const enough = 80
const furthest = 130

/** Something between the finger and the scrolled element that wants the movement for itself. */
function taken(target: EventTarget | null, scroller: HTMLElement) {
  for (let element = target as Element | null; element && element !== scroller; element = element.parentElement) {
    if (element.scrollTop > 0 || getComputedStyle(element).touchAction === 'none')
      return true
  }
  return scroller.scrollTop > 0
}

/**
 * Pull down to refresh, at the top of a scrolled element or of any scroll area inside it.
 * `pulled` is how far the spinner has come, `ready` that letting go will refresh, and `busy` lasts until
 * the refresh has settled.
 */
export function usePullDown(scroller: Ref<HTMLElement | null | undefined>, refresh: () => unknown, enabled = () => true) {
  const pulled = ref(0)
  const busy = ref(false)
  const ready = computed(() => pulled.value >= enough)
  let start: { x: number, y: number } | undefined
  let pulling = false

  function begin(event: TouchEvent) {
    const touch = event.touches[0]
    const free = !busy.value && event.touches.length === 1
    start = touch && free && !taken(event.target, scroller.value!) ? { x: touch.clientX, y: touch.clientY } : undefined
    pulling = false
  }

  function move(event: TouchEvent) {
    const touch = event.touches[0]
    if (!start || !touch)
      return
    const down = touch.clientY - start.y
    if (!pulling) {
      const across = Math.abs(touch.clientX - start.x)
      if (Math.max(Math.abs(down), across) < 4)
        return
      if (down <= across || event.defaultPrevented || !event.cancelable) {
        start = undefined
        return
      }
      pulling = true
    }
    event.preventDefault()
    pulled.value = Math.min(furthest, Math.max(0, down * 0.7))
  }

  async function end(event: TouchEvent) {
    const wanted = pulling && event.type === 'touchend' && ready.value
    start = undefined
    pulling = false
    pulled.value = 0
    if (!wanted)
      return
    busy.value = true
    try {
      await refresh()
    }
    finally {
      busy.value = false
    }
  }

  // The browser waits for such listeners before it scrolls: they stand only where pulling does something.
  watch(() => enabled() ? scroller.value : undefined, (element, _, onCleanup) => {
    if (!element)
      return
    const listening = new AbortController()
    const { signal } = listening
    element.addEventListener('touchstart', begin, { passive: true, signal })
    element.addEventListener('touchmove', move, { passive: false, signal })
    element.addEventListener('touchend', end, { signal })
    element.addEventListener('touchcancel', end, { signal })
    onCleanup(() => listening.abort())
  }, { immediate: true, flush: 'post' })

  return { pulled: readonly(pulled), ready, busy: readonly(busy) }
}
