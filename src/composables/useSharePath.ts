import { ref, watch } from 'vue'
import { project } from '@/utils/core/fun'

/** Where the page's share cards lead, once the page knows what it shows. */
export function useSharePath(page: () => string | false | undefined) {
  const path = ref('')
  watch(page, async (wanted) => {
    const reply = wanted ? await project.getSharePath(wanted) : undefined
    if (reply?.code === 1 && wanted === page())
      path.value = reply.data
  }, { immediate: true })
  return path
}
