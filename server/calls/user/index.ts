import type { userCalls } from '@contract/calls/user'
import type { Handlers } from '../handler'
import { infoHandlers } from './info'
import { signInHandlers } from './signIn'

export const userHandlers: Handlers<typeof userCalls> = { ...infoHandlers, ...signInHandlers }
