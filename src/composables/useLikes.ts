import type { Reply } from '@contract/call'
import { ref } from 'vue'
import { storage } from '@/kit'
import { api } from '@/utils/core/fun'

declare module '@/kit/storage/keys' {
  interface Stored {
    /** Something was liked or no longer is: lists of liked things reload. */
    likeChange: boolean
  }
}

interface Likeable {
  id: number
  is_like: unknown
  like_number: number
}

/** Likes plans and posts in place, one at a time; what a heart shows is what the server answered. */
export function useLikes() {
  const likeIng = ref(false)

  async function like(target: Likeable, send: (type: 0 | 1) => Promise<Reply<unknown>>) {
    if (likeIng.value)
      return
    likeIng.value = true
    const reply = await send(target.is_like ? 0 : 1)
    likeIng.value = false
    if (reply.code !== 1)
      return
    target.is_like = reply.data === 1
    target.like_number += reply.data === 1 ? 1 : -1
    storage.set('likeChange', true)
  }

  const likePlan = (plan: Likeable) => like(plan, type => api.loginPost('plan/Like', 'edit', { plan_id: plan.id, type }, true))
  const likePost = (post: Likeable) => like(post, type => api.loginPost('square/Like', 'like', { pid: post.id, group: 'square', type }, true))

  return { likeIng, likePlan, likePost }
}
