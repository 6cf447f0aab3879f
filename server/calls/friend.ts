/*
 * Stores follows and blocks and lists the people they connect. Adding either one first refuses
 * oneself, then somebody who doesn't exist, and only then stores. The three lists of follows, fans
 * and friends share one helper and differ in the kind they ask for.
 */
import type { friendCalls } from '@contract/calls/friend'
import type { Handlers } from './handler'
import { listBlocked, listFollows, setBlock, setFollow } from '../data/people/social'
import { userExists } from '../data/people/users'
import { sharedPlans } from '../data/plans/feeds'
import { ok, ownRows, refuse, signedIn } from './handler'

/** Lists of people around the reader: empty for a signed-out one. */
function followList(kind: Parameters<typeof listFollows>[2]): Handlers<typeof friendCalls>['friend/Follow myFollow'] {
  return ownRows(({ db, me }, fields) => listFollows(db, me.id, kind, fields))
}

export const friendHandlers: Handlers<typeof friendCalls> = {
  'friend/Follow editFollow': signedIn(async ({ db, me }, { to_user_id, type }) => {
    if (to_user_id === me.id)
      return refuse('不能追踪自己')
    // Only a new follow needs the user to exist; ending one skips the look, so it isn't refused
    // when he is gone.
    if (type && !await userExists(db, to_user_id))
      return refuse('用户不存在')
    // `setFollow` itself says whether a block forbids the follow. A separate look beforehand could
    // miss a block set in between.
    if (!await setFollow(db, me.id, to_user_id, Boolean(type)))
      return refuse('对方或你已拉黑，无法追踪')
    return ok(Boolean(type), type ? '追踪成功' : '已取消追踪')
  }),

  'friend/Follow myFollow': followList('following'),
  'friend/Follow getMyFans': followList('followers'),
  'friend/Friend getMyFriendList': followList('friends'),

  'friend/Black getList': signedIn(async ({ db, me }, fields) => ok(await listBlocked(db, me.id, fields))),

  'friend/Black addData': signedIn(async ({ db, me }, { to_user_id }) => {
    if (to_user_id === me.id)
      return refuse('不能拉黑自己')
    if (!await userExists(db, to_user_id))
      return refuse('用户不存在')
    await setBlock(db, me.id, to_user_id, true)
    // The block doesn't take anybody out of a shared plan, so the answer names the first and
    // counts them all: with three plans, `others` holds two and the text says 等3个. Without any,
    // `plan` is undefined.
    const [plan, ...others] = await sharedPlans(db, me.id, to_user_id)
    return ok(null, plan === undefined ? '拉黑成功' : `拉黑成功，但你们仍同在“${plan}”${others.length ? `等${others.length + 1}个` : ''}计划中`)
  }),

  'friend/Black removeData': signedIn(async ({ db, me }, { to_user_id }) => {
    await setBlock(db, me.id, to_user_id, false)
    return ok(null, '已解除拉黑')
  }),
}
