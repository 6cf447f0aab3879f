import type { Medal } from '../medal'
import { call, id } from '../../call'

/** What a user has earned. */
export interface UserMedals {
  /** Whole days since he joined. */
  join_time: number
  medal_list: Medal[]
}

export const userMedalCalls = {
  'user/Common getUserMedal': call({ user_id: id }).answers<UserMedals>(),
  /** Whole days since the reader joined. */
  'user/Info getUserAddTime': call({}).answers<number>(),
}
