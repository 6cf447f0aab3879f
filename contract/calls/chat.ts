import { z } from 'zod'
import { call, id } from '../call'

const card = z.record(z.string(), z.union([z.string().max(2000), z.number(), z.null()]))

/** A text, or the card of a post, a plan or a user. */
const message = z.discriminatedUnion('type', [
  z.object({ type: z.literal('text'), value: z.string().trim().min(1).max(500) }),
  z.object({ type: z.enum(['note', 'plan', 'user']), value: card }),
])

export type ChatMessage = z.output<typeof message>

export const chatCalls = {
  /** Writes to another user. */
  'chat/Msg addMsgToUser': call({ to_user_id: id, msg_type: z.literal('msg'), msg_json: message }).answers<number>(),
  /** How many messages wait for the reader. */
  'chat/Log/getNewLogTap getNewLogTap': call({}).answers<{ notSeeMsg: number }>(),
}
