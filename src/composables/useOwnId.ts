import { ref } from 'vue'
import { onShow } from '@/kit'
import { ownId } from '@/utils/core/fun'
import { useLost } from './useLost'

/** Whose phone this is; nobody's until that is known. */
export function useOwnId() {
  const id = ref<number>()
  const lost = useLost(ask)
  async function ask() {
    id.value = await ownId()
    lost.value = id.value === undefined
  }
  void ask()
  // He may have signed in above the page.
  onShow(() => id.value ?? ask())
  return id
}
