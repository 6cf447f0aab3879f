import { ref } from 'vue'
import { ownId } from '@/utils/core/fun'

/** Whose phone this is; nobody's until that is known. */
export function useOwnId() {
  const id = ref<number>()
  void ownId().then((known) => { id.value = known })
  return id
}
