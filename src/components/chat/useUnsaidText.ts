import type { unsentIn } from './unsent'
import { onScopeDispose, ref, watch } from 'vue'

const SAVE_AFTER = 3000

/** What stands in the field and isn't sent: the phone keeps it for the next visit. */
export function useUnsaidText() {
  const text = ref('')
  let keep: ((text: string) => unknown) | undefined
  let saving: ReturnType<typeof setTimeout> | undefined

  function save() {
    clearTimeout(saving)
    saving = undefined
    keep?.(text.value)
  }

  function open(store: ReturnType<typeof unsentIn>) {
    text.value ||= store.text()
    keep = store.keepText
  }

  watch(text, () => { saving ??= setTimeout(save, SAVE_AFTER) })
  onScopeDispose(() => saving && save())
  return { text, open }
}
