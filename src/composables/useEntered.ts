import { watch } from 'vue'
import { usePage } from '@/kit'

/**
 * For a short form: a reload goes on with what was entered, also when a picker stood above it. Answers whether there
 * was anything.
 */
export function useEntered<Entered extends object>(entered: () => Entered, restore: (before: Entered) => unknown): boolean {
  const page = usePage()
  const before = page.query.entered as Entered | undefined
  if (before)
    restore(before)
  // At once: a phone that drops the page doesn't wait for a pause.
  watch(entered, now => void page.setAddress({ ...page.query, entered: now }), { deep: true })
  return !!before
}
