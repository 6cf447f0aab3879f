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
    /** Posts that were begun and not sent, by account and key. */
    imageUcgCache: Record<string, KeptPost>
    videoUcgCache: Record<string, KeptPost>
  }
}

type Kind = PostDraft['type']

/** What an account has begun on this phone; nobody else meets it. Each window keeps its own. */
export function postDraftsOf(user: number) {
  function all(kind: Kind): [name: string, post: KeptPost][] {
    const kept = storage.get(`${kind}UcgCache`) || {}
    // Earlier versions kept a single one, with its writer's id.
    return 'user_id' in kept ? [[String(kept.user_id), kept as unknown as KeptPost]] : Object.entries(kept)
  }
  const isOwn = (name: string) => name.split('-')[0] === String(user)
  const list = (kind: Kind) => all(kind).flatMap(([name, post]) => isOwn(name) ? [post] : [])
  const without = (kind: Kind, key: string) => Object.fromEntries(all(kind).filter(([name, post]) => !isOwn(name) || post.key !== key))

  return {
    list,
    write: (post: KeptPost) => storage.set(`${post.type}UcgCache`, { ...without(post.type, post.key), [`${user}-${post.key}`]: post }),
    remove: (kind: Kind, key: string) => storage.set(`${kind}UcgCache`, without(kind, key)),
  }
}
