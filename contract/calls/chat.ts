import { z } from 'zod'
import { call, id } from '../call'

/** What a card shows is read anew for each reader: its id is all that counts. */
const card = z.looseObject({ id })

/** A text, or the card of a post, a plan or a user. */
const message = z.discriminatedUnion('type', [
  z.object({ type: z.literal('text'), value: z.string().trim().min(1).max(500) }),
  z.object({ type: z.enum(['note', 'plan', 'user']), value: card }),
])

export type ChatMessage = z.input<typeof message>

export const chatCalls = {
  /** Writes to another user. */
  'chat/Msg addMsgToUser': call({ to_user_id: id, msg_type: z.literal('msg'), msg_json: message }).answers<number>(),
  /** How many messages wait for the reader. */
  'chat/Log/getNewLogTap getNewLogTap': call({}).answers<{ notSeeMsg: number }>(),
}
