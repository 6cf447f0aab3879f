import type { userMedalCalls } from '@contract/calls/user/medals'
import type { Handlers } from '../handler'
import { countDeeds } from '../../data/people/deeds'
import { daysSinceJoining } from '../../data/people/users'
import { ok, refuse } from '../handler'
import { earned } from '../medal'

export const userMedalHandlers: Handlers<typeof userMedalCalls> = {
  'user/Common getUserMedal': async ({ db }, { user_id }) => {
    const join_time = await daysSinceJoining(db, user_id)
    return join_time === undefined ? refuse('没有找到该用户') : ok({ join_time, medal_list: earned(await countDeeds(db, user_id)) })
  },
}
