/*
 * States who may read, mark as seen and remove messages, both between two friends and in a plan's
 * chat. The messages are written straight through the data layer, and the rows ask for them by
 * friend or by plan.
 */
import { roomOfTwo } from '../../data/chat/room'
import { writeMessage } from '../../data/chat/write'
import { author, members, testRights } from '../../testing/rights/frame'
import { friend, plan, thing } from '../../testing/rights/things'

/** What a friend wrote to the author. */
const message = thing((db, { author, friend }) => writeMessage(db, friend, roomOfTwo(author, friend), { type: 'text', value: '几点出发？' }))
/**
 * One message by the author and one by the member: with both, each of the two finds something that
 * the other wrote, as 'chat/Log seePlanLog' needs.
 */
const planMessage = thing(async (db, { author }) => writeMessage(db, author, { planId: await plan() }, { type: 'text', value: '八点' }))
const answer = thing(async (db, { member }) => writeMessage(db, member, { planId: await plan() }, { type: 'text', value: '好' }))
/**
 * 2147483647, the largest signed 32-bit number, so every stored message has a smaller id and
 * counts as older.
 */
const after = 2 ** 31 - 1

// The messages with the friend are the author's to see; a fellow member of a plan gets none of
// them.
testRights({
  'chat/Log getFriendLog': { who: author, needs: [message], fields: { msg_user_id: friend } },
  'chat/Log getOldLog': { who: author, needs: [message], fields: { msg_user_id: friend, log_msg_id: after } },
  'chat/Log seeLog': { who: author, fields: { msg_user_id: friend, log_msg_id: message } },
  'chat/Log removeLog': { who: author, needs: [message], fields: { msg_user_id: friend } },
  'chat/Log getPlanLog': { who: members, needs: [planMessage], fields: { plan_id: plan } },
  'chat/Log seePlanLog': { who: members, needs: [planMessage, answer], fields: { plan_id: plan } },
  'chat/Log getOldPlanLog': { who: members, needs: [planMessage], fields: { plan_id: plan, log_msg_id: after } },
})
