import { userInfoCalls } from './info'
import { userSignInCalls } from './signIn'

export const userCalls = {
  ...userInfoCalls,
  ...userSignInCalls,
}
