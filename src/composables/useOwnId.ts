import { ref } from 'vue'
import { project, whenSignedIn } from '@/utils/core/fun'

/** Whose phone this is; nobody's until that is known. */
export function useOwnId() {
  const id = ref<number>()
  whenSignedIn(async () => {
    id.value = (await project.getUserInfo())?.id
  })
  return id
}
