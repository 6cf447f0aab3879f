import type { payCalls } from '@contract/calls/pay'
import type { Handlers } from './handler'
import { refuse } from './handler'

export const payHandlers: Handlers<typeof payCalls> = {
  'Pay/WxPay miniPayOrder': () => refuse('暂未开放'),
}
