import type { PlanCardRecord } from '@contract/records/plan'
import type { PostDraft } from '@contract/records/post'
import { storage } from '@/kit'
import { project } from '@/utils/core/fun'

interface KeptPost extends PostDraft {
  /** The linked plan, as the form shows it. */
  plan?: LinkedPlan
  /** Whose it is. */
  user_id: number
  /** By which the server knows the post when it is sent again. */
  key: string
}

export type LinkedPlan = Pick<PlanCardRecord, 'id' | 'name' | 'image' | 'note' | 'plan_count' | 'timeStr'>

declare module '@/kit/storage/keys' {
  interface Stored {
    /** Posts that were begun and not sent, one of each kind. */
    imageUcgCache: KeptPost
    videoUcgCache: KeptPost
  }
}

const keyOf = (type: PostDraft['type']) => `${type}UcgCache` as const

export async function ownId(): Promise<number | undefined> {
  return (storage.get('userInfo') || await project.getUserInfo())?.id
}

/** The post of this kind that this user has begun; nothing when another one of this phone has. */
export async function keptPost(type: PostDraft['type']): Promise<KeptPost | undefined> {
  const kept = storage.get(keyOf(type))
  return kept && kept.user_id === await ownId() ? kept : undefined
}

export const keepPost = (post: KeptPost) => storage.set(keyOf(post.type), post)
export const dropPost = (type: PostDraft['type']) => storage.remove(keyOf(type))
