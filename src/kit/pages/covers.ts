import { inject, watch } from 'vue'
import { pageKey } from './page'

const covers: (() => void)[] = []

/**
 * What lies above all pages, such as a question or a picture viewer, is closed by the user's
 * back before any page is. Answers how to say that it is gone.
 */
export function coverPages(close: () => void): () => void {
  covers.push(close)
  return () => {
    if (covers.includes(close))
      covers.splice(covers.indexOf(close), 1)
  }
}

export const topCover = () => covers.at(-1)

/** While something lies over the calling component's page, the phone's back closes it before the page. */
export function useBackToClose(lies: () => unknown, close: () => void) {
  const page = inject(pageKey, undefined)
  watch(() => !!lies() && page?.visible.value, (covers, _, onCleanup) => {
    if (covers)
      onCleanup(coverPages(close))
  }, { immediate: true })
}
