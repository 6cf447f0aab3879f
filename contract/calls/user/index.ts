import { userAccountCalls } from './account'
import { userInfoCalls } from './info'
import { userLevelCalls } from './level'
import { userMedalCalls } from './medals'
import { userMoneyCalls } from './money'
import { userReportCalls } from './reports'
import { userSignInCalls } from './signIn'

export const userCalls = {
  ...userAccountCalls,
  ...userInfoCalls,
  ...userLevelCalls,
  ...userMedalCalls,
  ...userMoneyCalls,
  ...userReportCalls,
  ...userSignInCalls,
}
