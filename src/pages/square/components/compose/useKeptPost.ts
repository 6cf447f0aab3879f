import type { PostDraft } from '@contract/records/post'
import type { LinkedPlan } from '@/store/postDrafts'
import { blankPost } from '@contract/records/post'
import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { newKey } from '@/composables/newKey'
import { onHide, onUnload } from '@/kit'
import { dropPost, keepPost, keptPost, ownId } from '@/store/postDrafts'

const pause = 3000

/** A new post, as its writer left it last time. What he makes of it is kept, also when the app closes at once. */
export function useKeptPost(type: PostDraft['type']) {
  const post = ref(blankPost(type))
  const plan = shallowRef<LinkedPlan>()
  let key = newKey()
  let owner: number | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  async function restore() {
    const kept = await keptPost(type)
    owner = await ownId()
    if (!kept)
      return
    const { plan: linked, user_id, key: known, ...model } = kept
    post.value = { ...blankPost(type), ...model }
    plan.value = linked
    key = known
  }

  function save() {
    clearTimeout(timer)
    timer = undefined
    if (JSON.stringify(post.value) === JSON.stringify(blankPost(type)))
      dropPost(type)
    else if (owner)
      keepPost({ ...post.value, plan: plan.value, key, user_id: owner })
  }

  /** What was changed since the last save. */
  const saveRest = () => timer && save()

  const stop = watch([post, plan], () => { timer ??= setTimeout(save, pause) }, { deep: true })
  onHide(saveRest)
  onUnload(saveRest)
  document.addEventListener('visibilitychange', saveRest)
  addEventListener('pagehide', saveRest)
  onScopeDispose(() => {
    document.removeEventListener('visibilitychange', saveRest)
    removeEventListener('pagehide', saveRest)
  })

  /** The post was sent: nothing writes it again. */
  function drop() {
    stop()
    clearTimeout(timer)
    timer = undefined
    dropPost(type)
  }

  return { post, plan, restore, drop, key: () => key }
}
