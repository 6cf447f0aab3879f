/*
 * Serves chats between two people and chats of a plan. Sending goes through a pace check and then
 * `say`; reading goes through `readMessages`, with a room made from two user ids or with a plan's
 * id. Opening a chat and polling it share one call, told apart by whether a message id is sent.
 * Calls for a plan's messages are wrapped in `onPlan` with the membership check.
 */
import type { chatCalls } from '@contract/calls/chat'
import type { ChatMessage } from '@contract/records/chat'
import type { Handlers } from './handler'
import { say } from '../chat/talk'
import { countUnread, hideConversation, listConversations, seeUpTo } from '../data/chat/conversations'
import { readMessages } from '../data/chat/read'
import { roomOfTwo } from '../data/chat/room'
import { seeChat } from '../data/plans/news'
import { isMember } from '../data/plans/rights'
import { onPlan } from './guards'
import { ok, own, ownRows, refuse, signedIn } from './handler'
import { isTooFast, tooFast } from './pace'

/**
 * Pages expect each message under `msg_json`, so the list is wrapped row by row without changing
 * its order.
 */
const toRows = (messages: ChatMessage[]) => ok(messages.map(msg_json => ({ msg_json })))

/** The latest come with the newest first, as they are found; pages show them the other way round. */
const inOrder = (messages: ChatMessage[], after?: number) => toRows(after === undefined ? messages.reverse() : messages)

/**
 * The field `log_msg_id` changes its meaning with the call: the calls for new messages pass it on
 * as `after`, those for old ones as `before`. Swapping the two would page in the wrong direction.
 */
export const chatHandlers: Handlers<typeof chatCalls> = {
  'chat/Msg addMsgToUser': signedIn(async (context, { to_user_id, msg_json, key }) => {
    // This comes before `say`, so a message refused for its pace is never handed on for sending.
    if (await isTooFast(context, 'message'))
      return tooFast
    // The result holds either an `id` or the reason in `refused`, and the next line tells them
    // apart by the presence of `id`.
    const said = await say(context, context.me.id, { to_user_id }, msg_json, key)
    return 'id' in said ? ok(said.id, '发送成功') : refuse(said.refused)
  }),
  'chat/Log/getNewLogTap getNewLogTap': own({ notSeeMsg: 0 }, async ({ db, me }) => ({ notSeeMsg: await countUnread(db, me.id) })),
  'chat/Log getLogList': ownRows(({ db, me }, { page }) => listConversations(db, me.id, page)),
  'chat/Log removeLog': signedIn(async ({ db, me }, { msg_user_id, log_msg_id }) =>
    await hideConversation(db, me.id, msg_user_id, log_msg_id) ? ok(true) : refuse('对话不存在')),
  'chat/Log seeLog': signedIn(async ({ db, me }, { msg_user_id, log_msg_id }) => ok(await seeUpTo(db, me.id, msg_user_id, log_msg_id))),

  'chat/Log getFriendLog': signedIn(async ({ db, me }, { msg_user_id, log_msg_id: after }) =>
    inOrder(await readMessages(db, me.id, roomOfTwo(me.id, msg_user_id), { after }), after)),
  'chat/Log getOldLog': signedIn(async ({ db, me }, { msg_user_id, log_msg_id: before }) =>
    toRows(await readMessages(db, me.id, roomOfTwo(me.id, msg_user_id), { before }))),
  'chat/Log getPlanLog': signedIn(onPlan(isMember, ok([]), async ({ db, me }, { plan_id, log_msg_id: after }) =>
    inOrder(await readMessages(db, me.id, { planId: plan_id }, { after }), after))),
  'chat/Log getOldPlanLog': signedIn(onPlan(isMember, ok([]), async ({ db, me }, { plan_id, log_msg_id: before }) =>
    toRows(await readMessages(db, me.id, { planId: plan_id }, { before })))),
  'chat/Log seePlanLog': signedIn(async ({ db, me }, { plan_id }) => ok(await seeChat(db, plan_id, me.id))),
}
