/*
 * Tells since how many days a user has been here and which medals he has earned. The days also
 * show whether he exists.
 */
import type { userMedalCalls } from '@contract/calls/user/medals'
import type { Handlers } from '../handler'
import { listEarnedMedals } from '../../data/people/medals'
import { daysSinceJoining } from '../../data/people/users'
import { ok, refuse, signedIn } from '../handler'

export const userMedalHandlers: Handlers<typeof userMedalCalls> = {
  'user/Common getUserMedal': async ({ db }, { user_id }) => {
    // Only undefined means that there is no such user; a count of 0 must pass.
    const join_time = await daysSinceJoining(db, user_id)
    return join_time === undefined ? refuse('没有找到该用户') : ok({ join_time, medal_list: await listEarnedMedals(db, user_id) })
  },
  'user/Info getUserAddTime': signedIn(async ({ db, me }) => ok(await daysSinceJoining(db, me.id) ?? 0)),
}
