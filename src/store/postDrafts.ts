import type { PlanCardRecord } from '@contract/records/plan'
import type { PostDraft } from '@contract/records/post'
import { storage } from '@/kit'

interface KeptPost extends PostDraft {
  /** The linked plan, as the form shows it. */
  plan?: LinkedPlan
  /** By which the server knows the post when it is sent again. */
  key: string
}

export type LinkedPlan = Pick<PlanCardRecord, 'id' | 'name' | 'image' | 'note' | 'plan_count' | 'timeStr'> & Partial<Pick<PlanCardRecord, 'show_status'>>

declare module '@/kit/storage/keys' {
  interface Stored {
    /** Posts that were begun and not sent: one of each kind for every account of this phone. */
    imageUcgCache: Record<string, KeptPost>
    videoUcgCache: Record<string, KeptPost>
  }
}

type Kind = PostDraft['type']

/** What an account has begun on this phone; nobody else meets it. */
export function postDraftsOf(user: number) {
  function all(kind: Kind): Record<string, KeptPost> {
    const kept = storage.get(`${kind}UcgCache`) || {}
    // Earlier versions kept a single one, with its writer's id.
    return 'user_id' in kept ? { [String(kept.user_id)]: kept as unknown as KeptPost } : kept
  }
  const read = (kind: Kind): KeptPost | undefined => all(kind)[user]

  return {
    read,
    write: (post: KeptPost) => storage.set(`${post.type}UcgCache`, { ...all(post.type), [user]: post }),
    /** Another window may have begun another post since: that one stays. */
    remove(kind: Kind, key = read(kind)?.key) {
      const { [user]: kept, ...others } = all(kind)
      if (kept?.key === key)
        storage.set(`${kind}UcgCache`, others)
    },
  }
}
