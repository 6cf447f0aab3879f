/*
 * Ties attachGesture to Vue lifetimes: a composable follows an element ref, a directive the
 * mounting and unmounting of its element.
 */
import type { Directive, Ref } from 'vue'
import type { GestureOptions, Point } from './attach'
import { watch } from 'vue'
import { attachGesture } from './attach'

/** Tap, long press and drag on an element, for as long as it stands. */
export function useGesture(element: Ref<HTMLElement | null | undefined>, options: GestureOptions) {
  watch(element, (standing, _, onCleanup) => {
    // The detach function that attachGesture answers runs before another element is taken on.
    if (standing)
      onCleanup(attachGesture(standing, options))
  }, { immediate: true, flush: 'post' })
}

const attached = new WeakMap<HTMLElement, { onLongPress: (point: Point) => void, detach: () => void }>()

/** `v-long-press="act"` */
export const vLongPress: Directive<HTMLElement, (point: Point) => void> = {
  mounted(element, { value }) {
    // Looks onLongPress up at each press, so updated can swap the handler without attaching anew.
    const pressed = { onLongPress: value, detach: attachGesture(element, { onLongPress: point => pressed.onLongPress(point) }) }
    attached.set(element, pressed)
  },
  updated(element, { value }) {
    const pressed = attached.get(element)
    if (pressed)
      pressed.onLongPress = value
  },
  unmounted: element => attached.get(element)?.detach(),
}
