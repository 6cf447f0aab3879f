import type { Person } from './user'

/** A post, plan or user in short, as a message shows it. */
export interface NoteCard { id: number, type: 'image' | 'video', images: string, video_image: string, title: string, avatar: string, nickname: string }
export interface SentPlanCard { id: number, image: string, name: string, note: string, plan_count: number, timeStr: string }
interface UserCard { id: number, avatar: string, nickname: string, bio: string }

type Degrees = number | string

/** A place; what isn't known of it is an empty text. */
export interface MapCard {
  name: string
  latitude: Degrees
  longitude: Degrees
  data: { latitude: Degrees, longitude: Degrees, name: string, address: string, province: string, city: string, district: string }
}

/** What a message holds. A card that is gone, or closed to its reader, is null. */
export type ChatContent
  = | { type: 'text' | 'image' | 'video' | 'system' | 'travel', value: string }
    | { type: 'note', value: NoteCard | null }
    | { type: 'plan', value: SentPlanCard | null, /** It is there, for its members alone. */ isPrivate?: true }
    | { type: 'user', value: UserCard | null }
    | { type: 'map', value: MapCard }
    | { type: 'bill', logId: number, group_name: string, money: number, need_aa: 0 | 1, aa_count: number }
    | { type: 'transfer', data: { plan_id: number, payUserInfo: Pick<Person, 'avatar'>, toUserInfo: Pick<Person, 'avatar'>, price: number, /** As in the list of transfers. */ status: 0 | 1 | -2 }, timeStr: string }

export type ChatMessage = ChatContent & {
  id: number
  user_id: number
  userInfo: Pick<Person, 'avatar' | 'nickname'>
  /** Unix seconds, and the same for the eye. */
  add_time: number
  time_show_str: string
  /** The name that the sender's phone gave it, for him alone. */
  key?: string
}

/** What a phone sends: of a card, its id is all that counts. */
export type Sending
  = | { type: 'text' | 'image' | 'video', value: string }
    | { type: 'note' | 'plan' | 'user', value: { id: number } }
    | { type: 'map', value: MapCard }

/** What the chat server sends. */
export type ServerFrame
  = | { code: 1, data: ChatMessage }
    /** This message, or without a key this connection, is refused. */
    | { code: 0, data: { key?: string, msg: string } }
    /** There may be newer messages: the phone asks for them. */
    | { code: 2 }
    /** The answer to a heartbeat. */
    | { code: 3 }

/** One conversation in the list of them. */
export interface Conversation {
  id: number
  msg_user_id: number
  to_user_info: Pick<Person, 'avatar' | 'nickname'>
  end_msg: string
  end_msg_id: number
  /** Unix seconds, and the same for the eye. */
  end_msg_time: number
  wordTime: string
  notSeeMsg: number
}
