import type { Calls } from '@contract/calls'
import type { Handlers } from './handler'
import { addressHandlers } from './address'
import { afterSaleHandlers } from './afterSale'
import { aiHandlers } from './ai'
import { baocheHandlers } from './baoche'
import { cacheHandlers } from './cache'
import { chatHandlers } from './chat'
import { cityHandlers } from './city'
import { commonHandlers } from './common'
import { cosHandlers } from './cos'
import { couponHandlers } from './coupon'
import { designHandlers } from './design'
import { eventHandlers } from './event'
import { feedbackHandlers } from './feedback'
import { friendHandlers } from './friend'
import { helpHandlers } from './help'
import { journeyHandlers } from './journey'
import { mapHandlers } from './map'
import { medalHandlers } from './medal'
import { missionHandlers } from './mission'
import { moneyHandlers } from './money'
import { notifyHandlers } from './notify'
import { orderHandlers } from './order'
import { otherHandlers } from './other'
import { payHandlers } from './pay'
import { planHandlers } from './plan'
import { shareHandlers } from './share'
import { shopHandlers } from './shop'
import { signHandlers } from './sign'
import { squareHandlers } from './square'
import { storeHandlers } from './store'
import { systemHandlers } from './system'
import { tagHandlers } from './tag'
import { taskHandlers } from './task'
import { toolHandlers } from './tools'
import { userHandlers } from './user'
import { webHandlers } from './web'
import { wxcodeHandlers } from './wxcode'

/** Who answers each call of the contract, in files of the same names. */
export const handlers: Handlers<Calls> = {
  ...addressHandlers,
  ...afterSaleHandlers,
  ...aiHandlers,
  ...cacheHandlers,
  ...baocheHandlers,
  ...moneyHandlers,
  ...otherHandlers,
  ...chatHandlers,
  ...cityHandlers,
  ...commonHandlers,
  ...cosHandlers,
  ...couponHandlers,
  ...designHandlers,
  ...eventHandlers,
  ...feedbackHandlers,
  ...friendHandlers,
  ...helpHandlers,
  ...journeyHandlers,
  ...mapHandlers,
  ...medalHandlers,
  ...missionHandlers,
  ...notifyHandlers,
  ...orderHandlers,
  ...payHandlers,
  ...planHandlers,
  ...shareHandlers,
  ...shopHandlers,
  ...signHandlers,
  ...squareHandlers,
  ...storeHandlers,
  ...systemHandlers,
  ...tagHandlers,
  ...taskHandlers,
  ...toolHandlers,
  ...userHandlers,
  ...webHandlers,
  ...wxcodeHandlers,
}
