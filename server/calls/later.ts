import type { serviceCalls } from '@contract/calls/services'
import type { Handlers } from './handler'
import { refuse } from './handler'

/** What the app asks for already, of features that are still closed. */
export const laterHandlers: Handlers<typeof serviceCalls> = {
  'Pay/WxPay miniPayOrder': () => refuse('暂未开放'),
}
