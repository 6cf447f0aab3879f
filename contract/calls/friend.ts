/*
 * Declares how a user follows and blocks others and pages through the resulting lists. Following
 * and unfollowing are one call: `toggle` turns 1, '1' or true into 1, and 0, '0' or false into 0.
 */
import type { Author, FriendRow } from '../records/user'
import { call, id, page, search, toggle } from '../call'

export const friendCalls = {
  /** Answers whether the user is followed now. */
  'friend/Follow editFollow': call({ to_user_id: id, type: toggle }).answers<boolean>(),
  'friend/Follow myFollow': call({ page, search }).answers<FriendRow[]>(),
  'friend/Follow getMyFans': call({ page, search }).answers<FriendRow[]>(),
  'friend/Friend getMyFriendList': call({ page, search }).answers<FriendRow[]>(),
  'friend/Black getList': call({ page, search }).answers<Author[]>(),
  'friend/Black addData': call({ to_user_id: id }).answers<null>(),
  'friend/Black removeData': call({ to_user_id: id }).answers<null>(),
}
