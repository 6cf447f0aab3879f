import type { unsentIn } from './unsent'
import { ref } from 'vue'
import { useKeeping } from '@/composables/useKeeping'
import { onHide, onShow } from '@/kit'

/** What stands in the field and isn't sent: the phone keeps it for the next visit. */
export function useUnsaidText() {
  const text = ref('')
  let store: ReturnType<typeof unsentIn> | undefined
  /** As this page has kept it last. */
  let kept: string | undefined
  const { keepNow } = useKeeping(text, () => {
    kept = text.value
    store?.keepText(kept)
  })

  // The same conversation may be open on a page above, too. A keyboard ends its last word when this one is covered already.
  onHide(keepNow)
  onShow(() => {
    if (text.value === kept)
      text.value = store?.text() ?? kept
  })

  /** Whoever has begun to write before his conversation was known goes on with that. */
  function open(unsent: ReturnType<typeof unsentIn>) {
    if (store)
      return
    store = unsent
    if (text.value)
      keepNow()
    else
      text.value = unsent.text()
  }

  /** What was sent and refused stands there again, below what he has typed since. He may be on a page above by then. */
  function giveBack(words: string) {
    text.value = [text.value, words].filter(Boolean).join('\n')
    keepNow()
  }

  return { text, open, giveBack }
}
