import type { ChatMessage, Conversation } from '../records/chat'
import { z } from 'zod'
import { call, id, isStorable, latitude, longitude, page, sendKey, text } from '../call'

/** What a card shows is read anew for each reader: its id is all that counts. */
const card = z.object({ type: z.enum(['note', 'plan', 'user']), value: z.looseObject({ id }) })

const line = z.string().max(500)
const at = { latitude: latitude.or(z.literal('')), longitude: longitude.or(z.literal('')) }
const place = z.object({
  ...at,
  name: line,
  data: z.object({ ...at, name: line, address: line, province: line, city: line, district: line }),
})

/** What phones may send into a conversation; all else is written by the server. */
const sending = z.discriminatedUnion('type', [
  z.object({ type: z.literal('text'), value: z.string().min(1).max(990).refine(text => isStorable(text) && text.trim() !== '') }),
  z.object({ type: z.enum(['image', 'video']), value: line.min(1) }),
  card,
  z.object({ type: z.literal('map'), value: place }),
])
export type Sent = z.output<typeof sending>

const conversation = z.union([z.object({ to_user_id: id }), z.object({ plan_id: id, form_type: z.literal('plan') })])

/** What comes over the chat socket: who speaks, where, and what. The key names a message, so that it can be sent again. */
export const chatFrame = z.intersection(
  conversation,
  z.discriminatedUnion('type', [
    z.object({ token: text, type: z.literal('msg_link') }),
    z.object({ token: text, type: z.literal('msg'), msg_json: sending, key: sendKey }),
  ]),
)
export type ChatFrame = z.output<typeof chatFrame>

/** From the share sheet: a card, or words of their own. */
const shared = z.discriminatedUnion('type', [
  z.object({ type: z.literal('text'), value: z.string().trim().min(1).max(500) }),
  card,
])
export type SharedMessage = z.input<typeof shared>

interface Row { msg_json: ChatMessage }
const from = { log_msg_id: id }

export const chatCalls = {
  /** Writes to another user. */
  'chat/Msg addMsgToUser': call({ to_user_id: id, msg_type: z.literal('msg'), msg_json: shared, key: sendKey }).answers<number>(),
  /** How many messages wait for the reader. */
  'chat/Log/getNewLogTap getNewLogTap': call({}).answers<{ notSeeMsg: number }>(),
  'chat/Log getLogList': call({ page }).answers<Conversation[]>(),
  /** Takes a conversation out of one's own list, until somebody writes again: after the given message, which the list shows as its last. */
  'chat/Log removeLog': call({ msg_user_id: id, log_msg_id: id.optional() }).answers<boolean>(),
  /** The reader has seen everything up to this message. */
  'chat/Log seeLog': call({ msg_user_id: id, ...from }).answers<boolean>(),

  // The latest messages, or what follows a given one until nothing is left: the oldest first. Older ones: the newest first.
  'chat/Log getFriendLog': call({ msg_user_id: id, log_msg_id: id.optional() }).answers<Row[]>(),
  'chat/Log getOldLog': call({ msg_user_id: id, ...from }).answers<Row[]>(),
  'chat/Log getPlanLog': call({ plan_id: id, log_msg_id: id.optional() }).answers<Row[]>(),
  'chat/Log getOldPlanLog': call({ plan_id: id, ...from }).answers<Row[]>(),
  /** The reader has seen what the plan's members wrote. */
  'chat/Log seePlanLog': call({ plan_id: id }).answers<boolean>(),
}
