/** Lives as long as the app runs and is never stored; pages read and replace its fields. */
export const globalData = {
  userKey: { openid: '', user_id: '', token: '' },
  /** `time` in Unix seconds. */
  needLogin: { status: true, time: 0 },
}
