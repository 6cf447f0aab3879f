import type { UserRow } from './user'

/** What happened to one's things, or what the app has to say. */
export interface Notice {
  id: number
  /** Such as "like_plan"; "other" is from the app itself. */
  group: string
  title: string
  note: string
  timeStr: string
  /** Who did it; 0 and nobody where it was the app. */
  add_user_id: number
  userInfo?: UserRow
  /** What it is about. */
  data_json: { square_id?: number, plan_id?: number, feedback_id?: number, images?: string[], video_image?: string, image?: string }
  /** Of the app's own notices: the picture, and the page that a tap opens. */
  image: string
  path: string
}
