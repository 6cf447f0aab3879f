/*
 * Joins the handlers of each part of the user's calls into one table by call name. Should two
 * parts hold the same name, the one spread later would win.
 */
import type { userCalls } from '@contract/calls/user'
import type { Handlers } from '../handler'
import { userAccountHandlers } from './account'
import { userInfoHandlers } from './info'
import { userLevelHandlers } from './level'
import { userMedalHandlers } from './medals'
import { userMoneyHandlers } from './money'
import { userReportHandlers } from './reports'
import { userSignInHandlers } from './signIn'

export const userHandlers: Handlers<typeof userCalls> = {
  ...userAccountHandlers,
  ...userInfoHandlers,
  ...userLevelHandlers,
  ...userMedalHandlers,
  ...userMoneyHandlers,
  ...userReportHandlers,
  ...userSignInHandlers,
}
