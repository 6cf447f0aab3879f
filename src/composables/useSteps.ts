import type { Ref } from 'vue'
import { watch } from 'vue'
import { usePage } from '@/kit'

/** Each step of a page begins at its top, and with its heading for keys and screen readers, as the button that led there is gone. */
export function useSteps(step: Ref<unknown>, heading: Ref<HTMLElement | null>) {
  const page = usePage()
  watch(step, () => {
    page.scrollTo(0, 0)
    if (document.activeElement === document.body)
      heading.value?.focus({ preventScroll: true })
  }, { flush: 'post' })
}
