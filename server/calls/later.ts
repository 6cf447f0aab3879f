import type { serviceCalls } from '@contract/calls/services'
import type { Handlers } from './handler'
import { ok, refuse } from './handler'

/** What the app asks for already, of features that are still closed. */
export const laterHandlers: Handlers<typeof serviceCalls> = {
  // Nobody can write to anybody yet.
  'chat/Log/getNewLogTap getNewLogTap': () => ok({ notSeeMsg: 0 }),
  'Pay/WxPay miniPayOrder': () => refuse('暂未开放'),
}
