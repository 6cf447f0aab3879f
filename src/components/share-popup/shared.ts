/*
 * Turns a post, a plan or a user into what is needed to share it: a title, a picture, a page of
 * the app, an address on the server and a chat message. `type` picks the branch, and each branch
 * fills the same five fields from its own record. Nothing is fetched or kept here: the result
 * depends on the two arguments alone, so it has to be asked for again once the record has loaded.
 */
import type { SharedMessage } from '@contract/calls/chat'
import type { PlanCardRecord } from '@contract/records/plan'
import type { PostCard } from '@contract/records/post'
import type { Author, OtherUser } from '@contract/records/user'

interface SharedNote extends Pick<PostCard, 'id' | 'type' | 'title' | 'images' | 'video_image'> {
  userInfo: Pick<Author, 'avatar' | 'nickname'>
}
type SharedPlan = Pick<PlanCardRecord, 'id' | 'name' | 'image' | 'note' | 'timeStr' | 'show_status'>
interface SharedUser extends Pick<Author, 'id' | 'avatar' | 'nickname'>, Partial<Pick<OtherUser, 'is_in_you_black'>> {
  bio: string | null
}

/** What the sheet passes on. */
export type Shared
  = | { type: 'note', contentData?: SharedNote }
    | { type: 'plan', contentData?: SharedPlan }
    | { type: 'user', contentData?: SharedUser }

interface Forms {
  title: string
  picture: string
  /** The app's page that shows it. */
  page: string
  /** Its address on the server, for people without the app at hand. */
  link: string
  message: SharedMessage
}

/** The forms in which a post, a plan or a user travels; nothing until the page has loaded it. */
export function formsOf({ type, contentData }: Shared, planCount: number): Forms | undefined {
  // The check narrows as well: below it, `type` tells each case the shape of its record.
  if (!contentData)
    return undefined
  const { id } = contentData
  switch (type) {
    case 'note': {
      // Only the kind 'image' shows `first` as its picture; any other kind shows `video_image`.
      // The message carries both, whatever the kind.
      const { type: kind, title, images: [first = ''], video_image, userInfo: { avatar, nickname } } = contentData
      return {
        title,
        picture: kind === 'image' ? first : video_image,
        page: `pages/square/info?id=${id}`,
        link: `/share/square.php?id=${id}`,
        message: { type, value: { id, type: kind, images: first, video_image, title, avatar, nickname } },
      }
    }
    // The count comes from the caller, because the fields picked for a shared plan have none.
    case 'plan': {
      const { name, image, note, timeStr } = contentData
      return {
        title: name,
        picture: image,
        page: `pages/travels/info?id=${id}`,
        link: `/share/plan.php?id=${id}`,
        message: { type, value: { id, name, image, note, plan_count: planCount, timeStr } },
      }
    }
    case 'user': {
      const { avatar, nickname, bio } = contentData
      return {
        title: nickname,
        picture: avatar,
        page: `pages/public/userPage?id=${id}`,
        link: `/share/user.php?id=${id}`,
        message: { type, value: { id, avatar, nickname, bio: bio ?? '' } },
      }
    }
  }
}
