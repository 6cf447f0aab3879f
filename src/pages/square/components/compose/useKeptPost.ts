import type { PostDraft } from '@contract/records/post'
import type { LinkedPlan } from '@/store/postDrafts'
import { blankPost } from '@contract/records/post'
import { onScopeDispose, ref, shallowRef } from 'vue'
import { useKeeping } from '@/composables/useKeeping'
import { toast } from '@/kit'
import { hold, release } from '@/store/holds'
import { postDraftsOf } from '@/store/postDrafts'
import { ownId } from '@/utils/core/fun'
import { newKey } from '@/utils/core/fun/newKey'

/** A new post, as its writer left it last time. What he makes of it is kept until it is sent. */
export function useKeptPost(type: PostDraft['type']) {
  const post = ref(blankPost(type))
  const plan = shallowRef<LinkedPlan>()
  let key = newKey()
  /** Of its writer; nothing is kept before he is known, and after the post was sent. */
  let drafts: ReturnType<typeof postDraftsOf> | undefined

  let isClosed = false
  /** What stands in another window is published from there alone. */
  async function take(known: string): Promise<boolean> {
    if (!await hold(known))
      return false
    key = known
    if (isClosed)
      release(key)
    return true
  }

  async function restore() {
    const user = await ownId()
    if (!user)
      return
    drafts = postDraftsOf(user)
    const all = drafts.list(type)
    for (const { plan: linked, key: known, ...model } of all) {
      if (!await take(known))
        continue
      post.value = { ...blankPost(type), ...model }
      plan.value = linked
      return
    }
    if (all.length)
      toast('正在另一个窗口中编辑')
    await take(key)
  }

  useKeeping([() => JSON.stringify(post.value), plan], () => {
    if (JSON.stringify(post.value) === JSON.stringify(blankPost(type)))
      drafts?.remove(type, key)
    else
      drafts?.write({ ...post.value, plan: plan.value, key })
  })

  onScopeDispose(() => {
    isClosed = true
    release(key)
  })

  function drop() {
    drafts?.remove(type, key)
    drafts = undefined
  }

  /** What is made of the draft is another post: the server may have the first one. */
  function renew() {
    drafts?.remove(type, key)
    release(key)
    key = newKey()
    void hold(key)
  }

  return { post, plan, restore, drop, renew, key: () => key }
}
