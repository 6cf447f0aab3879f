import type { chatCalls } from '@contract/calls/chat'
import type { Handlers } from './handler'
import { countNewMessages, sendMessage } from '../data/people/chat'
import { isBlockedBetween } from '../data/people/friends'
import { ok, refuse, signedIn } from './handler'

export const chatHandlers: Handlers<typeof chatCalls> = {
  'chat/Msg addMsgToUser': signedIn(async ({ db, me }, { to_user_id, msg_json }) => {
    if (to_user_id === me.id)
      return refuse('不能发送给自己')
    if (await isBlockedBetween(db, me.id, to_user_id))
      return refuse('对方暂时无法接收消息')
    const id = await sendMessage(db, me.id, to_user_id, msg_json)
    return id ? ok(id, '发送成功') : refuse('用户不存在')
  }),
  'chat/Log/getNewLogTap getNewLogTap': async ({ db, me }) => ok({ notSeeMsg: me ? await countNewMessages(db, me.id) : 0 }),
}
