import type { unsentIn } from './unsent'
import { ref } from 'vue'
import { useKeeping } from '@/composables/useKeeping'
import { onHide, onShow } from '@/kit'

/** What stands in the field and isn't sent: the phone keeps it for the next visit. */
export function useUnsaidText() {
  const text = ref('')
  let store: ReturnType<typeof unsentIn> | undefined
  const { keepNow } = useKeeping(text, () => store?.keepText(text.value))

  // The same conversation may be open on a page above, too.
  onHide(keepNow)
  onShow(() => { text.value = store?.text() ?? text.value })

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
