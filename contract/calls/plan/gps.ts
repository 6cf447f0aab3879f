import { call, id, latitude, longitude } from '../../call'

/** Where a member of a plan is now. */
export interface MemberPosition {
  user_id: number
  latitude: number
  longitude: number
  userInfo: { avatar: string, nickname: string }
}

/** Members who travel together see each other on the plan's map while they share where they are. */
export const planGpsCalls = {
  /** Counts for some seconds: whoever goes on sharing tells his position again. */
  'plan/Gps editUserGps': call({ plan_id: id, latitude, longitude }).answers<boolean>(),
  /** At once: whoever stops doesn't want to be seen for those seconds. */
  'plan/Gps removeUserGps': call({ plan_id: id }).answers<boolean>(),
  'plan/Gps getUserGpsList': call({ plan_id: id }).answers<MemberPosition[]>(),
}
