import { userInfoCalls } from './info'
import { userMedalCalls } from './medals'
import { userSignInCalls } from './signIn'

export const userCalls = {
  ...userInfoCalls,
  ...userMedalCalls,
  ...userSignInCalls,
}
