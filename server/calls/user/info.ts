/*
 * Answers calls about the own record, other users and the search for them. A change goes through
 * one table by the mode that was sent: its entry checks the text and gives the fields to write, or
 * nothing, which becomes a refusal before the database is touched.
 */
import type { userInfoCalls } from '@contract/calls/user/info'
import type { UserChange } from '../../data/people/users'
import type { Settings } from '../../settings'
import type { Handlers } from '../handler'
import { countEarnedMedals } from '../../data/people/medals'
import { searchUsers } from '../../data/people/social'
import { countForUser, countWrittenPlans } from '../../data/people/userCounts'
import { changeUser, readOtherUser, readOwnUser } from '../../data/people/users'
import { countBoughtPlans } from '../../data/plans/orders'
import { countToShip } from '../../data/shop/orderViews'
import { isOwnPicture } from '../../services/bucket'
import { ok, refuse, signedIn } from '../handler'

/**
 * The pattern alone would let 2024-13-01 through; parsing gives NaN for it.
 */
const isDay = (value: string) => /^\d{4}-\d{1,2}-\d{1,2}$/.test(value) && !Number.isNaN(Date.parse(value))

/** Each field of the own record that can be changed; nothing for a value that it can't take. */
const changes: Record<string, (value: string, settings: Settings) => UserChange | undefined> = {
  avatar: (value, settings) => isOwnPicture(settings, value) ? { avatar: value } : undefined,
  bg_image: (value, settings) => isOwnPicture(settings, value) ? { bgImage: value } : undefined,
  // Spaces around the name count neither towards the 20 nor in what is stored, and a name of
  // spaces alone is refused.
  nickname: value => value.trim() && value.trim().length <= 20 ? { nickname: value.trim() } : undefined,
  // An empty text is taken, so a bio can be cleared.
  bio: value => value.length <= 200 ? { bio: value } : undefined,
  // Compared as text, because the caller turns each value into a string first: 1 and '1' are the
  // same here.
  gender: value => value === '0' || value === '1' ? { gender: Number(value) } : undefined,
  birthday: value => isDay(value) ? { birthday: value } : undefined,
}

export const userInfoHandlers: Handlers<typeof userInfoCalls> = {
  'user/Info getUserIndexInfoSelf': signedIn(async ({ db, me }) => {
    // None of these reads needs another's result, so they run together. The names must stay in the
    // order of the calls.
    const [user, medal_count, writer_plan_count, buy_plan, unshipped_goods] = await Promise.all([
      readOwnUser(db, me.id),
      countEarnedMedals(db, me.id),
      countWrittenPlans(db, me.id),
      countBoughtPlans(db, me.id),
      countToShip(db, me.id),
    ])
    return ok({ ...user, writer_plan_count, medal_count, buy_plan, unshipped_goods })
  }),

  'user/Info getUserEchoInfo': signedIn(async ({ db, me }) => ok(await countForUser(db, me.id))),

  'user/Info getUserIndexInfo': async ({ db, me }, { get_id }) => ok(await readOtherUser(db, me?.id, get_id) ?? 0 as const),

  'user/Info changeUserInfo': signedIn(async ({ db, me, settings }, { mode, value }) => {
    // A mode without an entry, such as 'mobile', gives undefined and is refused like a bad value.
    const change = changes[mode]?.(String(value), settings)
    if (!change)
      return refuse('内容不符合要求')
    await db.transaction(tx => changeUser(tx, me.id, change))
    return ok(null, '修改成功')
  }),

  'user/Common searchUser': async ({ db, me }, fields) => ok(await searchUsers(db, me?.id, fields)),

  'user/Common upUserCid': signedIn(async ({ db, me }, { cid }) => {
    await changeUser(db, me.id, { pushId: cid })
    return ok(null)
  }),
}
