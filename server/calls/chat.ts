import type { chatCalls } from '@contract/calls/chat'
import type { Handlers } from './handler'
import { countUnread } from '../data/chat/unread'
import { writeToUser } from '../data/chat/write'
import { isBlockedBetween } from '../data/people/friends'
import { userExists } from '../data/people/users'
import { ok, refuse, signedIn } from './handler'

export const chatHandlers: Handlers<typeof chatCalls> = {
  'chat/Msg addMsgToUser': signedIn(async ({ db, me }, { to_user_id, msg_json: { type, value } }) => {
    if (to_user_id === me.id)
      return refuse('不能发送给自己')
    if (await isBlockedBetween(db, me.id, to_user_id))
      return refuse('对方暂时无法接收消息')
    if (!await userExists(db, to_user_id))
      return refuse('用户不存在')
    return ok(await writeToUser(db, me.id, to_user_id, type === 'text' ? { type, value } : { type, subjectId: value.id }), '发送成功')
  }),
  'chat/Log/getNewLogTap getNewLogTap': async ({ db, me }) => ok({ notSeeMsg: me ? await countUnread(db, me.id) : 0 }),
}
