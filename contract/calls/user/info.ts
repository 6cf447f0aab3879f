import type { OtherUser, OwnUser, UserCounts, UserRow } from '../../records/user'
import { z } from 'zod'
import { call, id, page, search } from '../../call'

export const userInfoCalls = {
  'user/Info getUserIndexInfoSelf': call({}).answers<OwnUser>(),
  /** 0: nobody has this id. */
  'user/Info getUserIndexInfo': call({ get_id: id }).answers<OtherUser | 0>(),
  'user/Info getUserEchoInfo': call({}).answers<UserCounts>(),
  'user/Info changeUserInfo': call({
    mode: z.enum(['avatar', 'bg_image', 'nickname', 'bio', 'gender', 'birthday']),
    value: z.union([z.string().max(500), z.number()]),
  }).answers<null>(),
  'user/Common searchUser': call({ page, search }).answers<UserRow[]>(),
  /** Where this phone is reached with notices. */
  'user/Common upUserCid': call({ cid: z.string().max(200), group: z.string().max(200).optional() }).answers<null>(),
}
