import type { Sent } from '@contract/calls/chat'
import type { Database } from '../data/database'
import type { Settings } from '../settings'
import { roomOfTwo } from '../data/chat/room'
import { writeMessage } from '../data/chat/write'
import { isBlockedBetween } from '../data/people/friends'
import { userExists } from '../data/people/users'
import { allowed, isMember } from '../data/plans/rights'
import { roomForRecords } from '../data/uploads/diskRoom'
import { isOwnPicture } from '../services/bucket'

/** Whom somebody speaks to: another user, or the members of a plan. */
type Addressee = { to_user_id: number } | { plan_id: number }

export const roomOf = (me: number, to: Addressee) => 'plan_id' in to ? { planId: to.plan_id } : roomOfTwo(me, to.to_user_id)

/** Why somebody can't speak there, if so: nobody writes to himself, across a block, or into the chat of a plan that isn't his. */
export async function refusal(db: Database, me: number, to: Addressee): Promise<string | undefined> {
  if ('plan_id' in to)
    return await allowed(db, to.plan_id, isMember(me)) ? undefined : '您不是计划成员，无法使用该模块'
  if (to.to_user_id === me)
    return '不能发送给自己'
  if (await isBlockedBetween(db, me, to.to_user_id))
    return '对方暂时无法接收消息'
  return await userExists(db, to.to_user_id) ? undefined : '用户不存在'
}

function toWriting({ type, value }: Sent) {
  switch (type) {
    case 'map': return { type, value: JSON.stringify(value) }
    case 'note':
    case 'plan':
    case 'user': return { type, subjectId: value.id }
    default: return { type, value }
  }
}

/** Says something, if that is allowed. The key names it: said twice, it is one message. */
export async function say({ db, settings }: { db: Database, settings: Settings }, me: number, to: Addressee, sent: Sent, key?: string): Promise<{ id: number } | { refused: string }> {
  const refused = await refusal(db, me, to)
  if (refused)
    return { refused }
  if ((sent.type === 'image' || sent.type === 'video') && !isOwnPicture(settings, sent.value))
    return { refused: '图片地址有误' }
  await roomForRecords(settings)
  return { id: await writeMessage(db, me, roomOf(me, to), { ...toWriting(sent), key }) }
}
