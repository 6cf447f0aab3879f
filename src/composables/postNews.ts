import type { PostCard } from '@contract/records/post'
import { shallowRef } from 'vue'
import { tellChange } from './useChanges'
import { copiesOf, takeOut } from './useMarks'

/** A field that only posts have. */
const among = 'video_image'

/** The post that was sent last: lists in which new posts appear put it first. */
export const newPost = shallowRef<PostCard>()
let sent: number | undefined

/** A post was sent; lists get it as soon as its page has read it. */
export function postSent(id: number) {
  sent = id
  tellChange('post', { id })
}

/** A post as the server has it now: lists that show it follow, and keep their place. */
export function postRead(post: PostCard) {
  for (const card of copiesOf(post.id, among)) {
    for (const [name, value] of Object.entries(post)) {
      if (name in card)
        card[name] = value
    }
  }
  if (post.id === sent) {
    sent = undefined
    newPost.value = post
  }
}

/** Nobody goes on reading whom he has blocked. */
export const writerBlocked = (user: number) => takeOut(user, among, 'user_id')

export function postRemoved(id: number) {
  takeOut(id, among)
  tellChange('post', { id })
}
