import type { ComponentPublicInstance, MaybeRef } from 'vue'
import { nextTick, unref } from 'vue'

type Measurable = Element | ComponentPublicInstance | null | undefined

function elementOf(target: Measurable): Element | undefined {
  const element = target && '$el' in target ? target.$el : target
  return element instanceof Element && element.isConnected ? element : undefined
}

/** Where an element stands in the window. Also right after mounting: waits until it has been laid out. */
export async function rectOf(target: MaybeRef<Measurable>): Promise<DOMRect> {
  await nextTick()
  for (let frame = 0; frame < 3; frame++) {
    const rect = elementOf(unref(target))?.getBoundingClientRect()
    if (rect && (rect.width || rect.height))
      return rect
    await new Promise(requestAnimationFrame)
  }
  return elementOf(unref(target))?.getBoundingClientRect() ?? new DOMRect()
}
