import type { FriendRow } from '../records/user'
import { call, id, page, search, toggle } from '../call'

export const friendCalls = {
  'friend/Follow editFollow': call({ to_user_id: id, type: toggle }).answers<boolean>(),
  'friend/Friend getMyFriendList': call({ page, search }).answers<FriendRow[]>(),
}
