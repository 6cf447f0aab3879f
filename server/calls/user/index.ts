import type { userCalls } from '@contract/calls/user'
import type { Handlers } from '../handler'
import { userInfoHandlers } from './info'
import { userMedalHandlers } from './medals'
import { userSignInHandlers } from './signIn'

export const userHandlers: Handlers<typeof userCalls> = {
  ...userInfoHandlers,
  ...userMedalHandlers,
  ...userSignInHandlers,
}
